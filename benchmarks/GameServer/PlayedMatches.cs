using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Server.Fight.Bot;
using GameServer.Matches;

namespace Benchmarks.GameServer;

/// <summary>How matches of bots end, the best results of each mode first: a share of them stands for how well somebody plays.</summary>
internal sealed class PlayedMatches(MatchFactory factory)
{
    private const int MatchesOfMode = 60;
    private const int TicksPerSecond = 10;
    private const int MostTicks = 600 * TicksPerSecond;

    public Dictionary<GameModeCode, (PlayerBattleRawStatsDto Row, TimeSpan Time)[]> Modes { get; } = new(
        new[]
        {
            GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2, GameModeCode.BattleForKrobles,
            GameModeCode.BattleForKroblesHardcore, GameModeCode.FlagCapture, GameModeCode.CoopHotSpot, GameModeCode.CoopLama,
        }.Select(mode => KeyValuePair.Create(mode, Play(factory, mode))));

    /// <param name="mode">What is played.</param>
    /// <param name="rank">From 0, the best, to 1.</param>
    public (PlayerBattleRawStatsDto Row, TimeSpan Time) Get(GameModeCode mode, double rank) => Modes[mode][(int)(rank * Modes[mode].Length)];

    private static (PlayerBattleRawStatsDto Row, TimeSpan Time)[] Play(MatchFactory factory, GameModeCode code)
    {
        var mode = factory.GetMode((long)code);
        // Newcomers meet bots there that are slower than they are.
        var isFirst = code.IsTutorialOrNewbieMode();
        var character = BaseDataFacade.Instance.CharacterDefs.Values.MinBy(static known => known.Id)!;
        var matches = new (PlayerBattleRawStatsDto Row, TimeSpan Time)[MatchesOfMode][];
        Parallel.For(0, matches.Length, seed =>
        {
            var newcomer = MatchFactory.CreateParticipant(1, mode.GetTeamId(0), "", character) with { Bot = new BotParameters() };
            using var host = factory.Create(mode, mode.PlayerCount, seed, isFirst ? [newcomer] : []);
            var ticks = 0;
            while (!host.IsOver && ticks < MostTicks)
            {
                host.Tick();
                ticks++;
            }
            matches[seed] =
                [.. host.Match.Results!.Where(row => !isFirst || row.ProfileId == newcomer.PlayerId).Select(row => (row, TimeSpan.FromSeconds(ticks / TicksPerSecond)))];
        });
        return [.. matches.SelectMany(static match => match).OrderBy(static match => match.Row.Place).ThenByDescending(static match => match.Row.KroblesTakenAway)];
    }
}
