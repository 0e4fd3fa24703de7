namespace Game.Server.Fight.Bot;

// How a bot keeps a match close: it takes its time while it is too far ahead of the users.
public sealed partial class BotEntity
{
    // The first toys and krobles decide nothing yet.
    private const int LeastScore = 10;

    // In milliseconds. Who shoots less often seems to sleep.
    private const float LongestPause = 6000f;

    private float _surplus;

    private bool IsTooFarAhead => _surplus > 0f;

    /// <summary>From where it sees its surroundings: it leaves the middle, where the krobles are, to whoever is behind.</summary>
    private Vector2 Post => IsTooFarAhead ? Player.Position : Vector2.zero;

    private float Pause => Math.Min(LongestPause, Parameters.WeaponShotFrequency + Parameters.PauseForLead * _surplus);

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
