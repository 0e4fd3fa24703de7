using Game.Common.Definitions;
using Game.Server.Definitions;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using GameServer.Matches;

namespace Helpers;

/// <summary>The result of a match for a new player.</summary>
/// <param name="Place">From 1.</param>
/// <param name="Gap">The difference to the best score of the others, as a share of the better score.</param>
/// <param name="Falls">How often the player has fallen.</param>
/// <param name="IdleSeconds">How long the player had nothing to do.</param>
/// <param name="Toys">The average number of enemies that chased the player.</param>
/// <param name="Seconds">The length of the match.</param>
public sealed record NewcomerMatch(int Place, float Gap, int Falls, float IdleSeconds, float Toys, float Seconds)
{
    private const float TicksPerSecond = 10f;

    public bool IsWon => Place == 1;

    /// <param name="factory">Creates the match.</param>
    /// <param name="mode">The mode, from <see cref="MeetAfter"/> if bots and location matter.</param>
    /// <param name="habits">The behaviour of the player.</param>
    /// <param name="seed">The seed of the match.</param>
    /// <param name="matchesBefore">How many matches the player has played before.</param>
    public static NewcomerMatch Play(MatchFactory factory, HostMode mode, Habits habits, int seed, int matchesBefore)
    {
        var character = BaseDataFacade.Instance.CharacterDefs.Values.MinBy(static def => def.Id)!;
        using var host = factory.Create(mode, mode.PlayerCount, seed, MatchFactory.CreateParticipant(1, mode.GetTeamId(0), "", character));
        using var newcomer = new Newcomer(host, habits, seed, matchesBefore);
        var domain = host.Match.Core.Domain;
        var player = domain.All<Player>().Find(static player => player.PlayerNetId == 1)!;
        var ticks = 0;
        var falls = 0;
        var toys = 0;
        var wasDead = player.IsDead;
        while (!host.IsOver)
        {
            host.Tick();
            newcomer.Play();
            ticks++;
            falls += player.IsDead && !wasDead ? 1 : 0;
            wasDead = player.IsDead;
            toys += domain.All<Enemy>().Count(toy => !toy.IsDead && toy.AggrTarget == player);
        }
        var ownResult = host.Match.Results!.First(static row => row.ProfileId == 1);
        var team = host.Participants.Where(participant => participant.TeamId == mode.GetTeamId(0)).Select(static participant => participant.PlayerId).ToArray();
        var other = host.Match.Results!.Where(row => !team.Contains(row.ProfileId)).Max(static row => row.Score);
        var gap = (float)Math.Abs(ownResult.Score - other) / Math.Max(1, Math.Max(ownResult.Score, other));
        return new(ownResult.Place, gap, falls, newcomer.IdleTicks / TicksPerSecond, (float)toys / ticks, ticks / TicksPerSecond);
    }

    /// <summary>Returns the mode with the bots and the location for a player with this many wins.</summary>
    public static HostMode MeetAfter(int wins, HostMode mode, HostTable rules) => mode.Bot is not null || wins >= rules.FirstBots.Count
        ? mode
        : new()
        {
            Mode = mode.Mode,
            LocationId = mode.FirstLocationId > 0 ? mode.FirstLocationId : mode.LocationId,
            DurationInSeconds = mode.DurationInSeconds,
            PlayerCount = mode.PlayerCount,
            TeamCount = mode.TeamCount,
            Config = mode.Config,
            Bot = rules.FirstBots[wins],
        };
}
