namespace Game.Server.Fight.Bot;

// Keeps matches close: a bot slows down while its lead over the users is too large.
public sealed partial class BotEntity
{
    // Leads are relative to at least this score, so that the first krobles don't count as a large one.
    private const int MinScore = 10;

    // In milliseconds. With longer pauses, a bot would look as if it were asleep or had left the match.
    private const float MaxPause = 6000f;
    private const float MaxRest = 15000f;

    private const string RestTimer = "REST";

    private float _excessLead;
    private int _kroblesBefore;

    private bool IsTooFarAhead => _excessLead > 0f;

    /// <summary>Whether the bot takes a break from collecting, because it has just got krobles and its lead is too large.</summary>
    private bool IsResting =>
        IsTooFarAhead && NamedTimers.IsInProgress(RestTimer) && !NamedTimers.IsFinished(RestTimer, (int)GetPause(MaxRest));

    /// <summary>The point near which the bot stays: the centre, or with too large a lead its own position, to leave the centre to others.</summary>
    private Vector2 HomePosition => IsTooFarAhead ? Player.Position : Vector2.zero;

    private float GetPause(float longest) => Math.Min(longest, Parameters.WeaponShotFrequency + Parameters.PauseForLead * _excessLead);

    private void TrackKrobles()
    {
        if (Player.Krobles > _kroblesBefore)
            NamedTimers.Start(RestTimer);
        _kroblesBefore = Player.Krobles;
    }

    /// <summary>
    /// Returns by how many percent of the score the lead exceeds the wanted one; negative if it is smaller. 0 without users, so that the bot never
    /// holds back.
    /// </summary>
    private float GetExcessLead()
    {
        if (Parameters.PauseForLead == 0f)
            return 0f;
        var team = Player.Profile!.Team!;
        var hasUser = false;
        var bestUserScore = -1;
        var bestScore = -1;
        foreach (var profile in this.GetAll<BattleProfile>())
        {
            var isUser = this.NetPlayerIsUser(profile.NetId);
            if (profile.Team is not { } otherTeam || otherTeam == team)
            {
                hasUser |= isUser;
                continue;
            }
            bestScore = Math.Max(bestScore, otherTeam.Score);
            if (isUser)
                bestUserScore = Math.Max(bestUserScore, otherTeam.Score);
        }
        // The wanted lead is usually negative, so that users win. A bot in the team of a user helps to win, so it wants the opposite lead.
        var (rivalScore, wantedLead) = hasUser ? (bestScore, -Parameters.WantedLead) : (bestUserScore, Parameters.WantedLead);
        return rivalScore < 0 ? 0f : 100f * (team.Score - rivalScore) / Math.Max(MinScore, Math.Max(team.Score, rivalScore)) - wantedLead;
    }
}
