namespace Game.Server.Fight.Bot;

// How a bot keeps a match close: it takes its time while it is too far ahead of the users.
public sealed partial class BotEntity
{
    // The first toys and krobles decide nothing yet.
    private const int LeastScore = 10;

    // In milliseconds. Who shoots less often seems to sleep, and who rests for longer seems to have gone.
    private const float LongestPause = 6000f;
    private const float LongestRest = 15000f;

    private const string RestTimer = "REST";

    private float _surplus;
    private int _kroblesBefore;

    private bool IsTooFarAhead => _surplus > 0f;

    /// <summary>So far ahead, it stays where it is for a while after each thing that it has picked up.</summary>
    private bool IsResting =>
        IsTooFarAhead && NamedTimers.IsInProgress(RestTimer) && !NamedTimers.IsFinished(RestTimer, (int)GetPause(LongestRest));

    /// <summary>From where it sees its surroundings: it leaves the middle, where the krobles are, to whoever is behind.</summary>
    private Vector2 Post => IsTooFarAhead ? Player.Position : Vector2.zero;

    private float GetPause(float longest) => Math.Min(longest, Parameters.WeaponShotFrequency + Parameters.PauseForLead * _surplus);

    private void WatchPockets()
    {
        if (Player.Krobles > _kroblesBefore)
            NamedTimers.Start(RestTimer);
        _kroblesBefore = Player.Krobles;
    }

    /// <summary>By how many percent of the score it is further ahead than it wants. Without users it plays as well as it can.</summary>
    private float GetSurplus()
    {
        if (Parameters.PauseForLead == 0f)
            return 0f;
        var team = Player.Profile!.Team!;
        var (hasUser, bestOfUsers, best) = (false, -1, -1);
        foreach (var profile in this.GetAll<BattleProfile>())
        {
            var isUser = this.NetPlayerIsUser(profile.NetId);
            if (profile.Team is not { } other || other == team)
            {
                hasUser |= isUser;
                continue;
            }
            best = Math.Max(best, other.Score);
            if (isUser)
                bestOfUsers = Math.Max(bestOfUsers, other.Score);
        }
        // Whoever plays with a user wants for him what the others grant theirs.
        var (rival, wanted) = hasUser ? (best, -Parameters.WantedLead) : (bestOfUsers, Parameters.WantedLead);
        return rival < 0 ? 0f : 100f * (team.Score - rival) / Math.Max(LeastScore, Math.Max(team.Score, rival)) - wanted;
    }
}
