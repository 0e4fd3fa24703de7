namespace Game.Server.Fight.GameModes;

/// <summary>
/// A mode that ends with its next step once its goal is reached or its time is up. If a team reaches the goal, all other scores are updated first.
/// </summary>
public abstract class SteppedGameMode<TGameModeLogic, TPlaceCalculator> : GameModeBase<TGameModeLogic, TPlaceCalculator>, ISteppable
    where TGameModeLogic : BaseGameModeLogic<TPlaceCalculator>
    where TPlaceCalculator : class, IPlaceCalculator
{
    private bool _shouldFinish;

    public void Step()
    {
        if (_shouldFinish)
            End();
        else
            UpdateMatch();
    }

    protected override void OnBegin() => StartMatchTimer(Config.DurationInSeconds);

    protected abstract void UpdateMatch();

    protected void Finish() => _shouldFinish = true;

    protected void FinishWhenTimeIsUp(bool isTimeUp)
    {
        if (isTimeUp && IsActive)
            Finish();
    }

    /// <summary>Updates the scores, and ends the match if a team has reached the goal.</summary>
    protected void UpdateResults(int goal)
    {
        foreach (var team in this.GetAll<PlayerTeam>())
        {
            GameModeLogic.UpdateScore(team);
            if (team.Score >= goal)
                Finish();
        }
    }
}
