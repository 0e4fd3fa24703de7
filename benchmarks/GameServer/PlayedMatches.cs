using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Server.Fight.Bot;
using GameServer.Matches;

namespace Benchmarks.GameServer;

/// <summary>The results of matches of bots in each mode, the best ones first. How well a player plays is a position in this order.</summary>
internal sealed class PlayedMatches(MatchFactory factory)
{
    private const int MatchesOfMode = 60;
    private const int TicksPerSecond = 10;
    private const int MaxTicks = 600 * TicksPerSecond;

    public Dictionary<GameModeCode, (PlayerBattleRawStatsDto Row, TimeSpan Time)[]> Modes { get; } = new(
        new[]
        {
            GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2, GameModeCode.BattleForKrobles,
            GameModeCode.BattleForKroblesHardcore, GameModeCode.FlagCapture, GameModeCode.CoopHotSpot, GameModeCode.CoopLama,
        }.Select(mode => KeyValuePair.Create(mode, Play(factory, mode))));

    /// <param name="rank">The position of the result: 0 is the best, and the worst is just below 1.</param>
    public (PlayerBattleRawStatsDto Row, TimeSpan Time) Get(GameModeCode mode, double rank) => Modes[mode][(int)(rank * Modes[mode].Length)];

    private static (PlayerBattleRawStatsDto Row, TimeSpan Time)[] Play(MatchFactory factory, GameModeCode code)
    {
        var mode = factory.GetMode((long)code);
        // In these modes, newcomers play against slower bots.
        var isFirst = code.IsTutorialOrNewbieMode();
        var character = BaseDataFacade.Instance.CharacterDefs.Values.MinBy(static def => def.Id)!;
        var matches = new (PlayerBattleRawStatsDto Row, TimeSpan Time)[MatchesOfMode][];
        Parallel.For(0, matches.Length, seed =>
        {
            var newcomer = MatchFactory.CreateParticipant(1, mode.GetTeamId(0), "", character) with { Bot = new BotParameters() };
            using var host = factory.Create(mode, mode.PlayerCount, seed, isFirst ? [newcomer] : []);
            var ticks = 0;
            while (!host.IsOver && ticks < MaxTicks)
            {
                host.Tick();
                ticks++;
            }
            matches[seed] =
                [.. host.Match.Results!
                    .Where(row => !isFirst || row.ProfileId == newcomer.PlayerId)
                    .Select(row => (row, TimeSpan.FromSeconds(ticks / TicksPerSecond)))];
        });
        return [.. matches.SelectMany(static match => match)
            .OrderBy(static match => match.Row.Place).ThenByDescending(static match => match.Row.KroblesTakenAway)];
    }
}
