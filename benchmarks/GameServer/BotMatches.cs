/*
 * Plays matches between bots and prints two Markdown tables about them. Run first compiles the
 * game's content from the source folder and loads the definitions, which the matches depend on.
 * Its local function Play then runs the matches of a mode in parallel and returns the duration and
 * the rows of each. The first table averages places by character, and the second takes medians by
 * mode.
 */
using Benchmarks.Fight;
using ContentBuilder;
using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Definitions;
using GameServer.Matches;

namespace Benchmarks.GameServer;

/// <summary>Shows how well each character does in krobles battles of four bots, and the duration and the krobles of matches in each mode.</summary>
internal static class BotMatches
{
    private const int Players = 4;

    // The duration varies less than the places do, so it needs fewer matches.
    private const int MatchesOfAnimalForOneOfMode = 10;

    /// <summary>
    /// Play has no limit other than the end of the match, so a mode whose matches don't end by
    /// themselves must be listed here, or Run would hang.
    /// </summary>
    private static readonly GameModeCode[] Endless = [GameModeCode.Tutorial, GameModeCode.TutorialBattle, GameModeCode.DevMode];

    public static void Run(int matches)
    {
        LogManager.Initialize(new NoLogging());
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(Environment.CurrentDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var factory = new MatchFactory(content.Host);

        Console.WriteLine("| character | average place | matches |");
        Console.WriteLine("|---|---|---|");
        var rowsByCharacter = Play(factory.GetMode((long)GameModeCode.BattleForKrobles), matches)
            .SelectMany(static match => match.Rows)
            .ToLookup(static row => row.Animal);
        // A lower place is better, so the most successful character comes first.
        foreach (var animal in rowsByCharacter.OrderBy(static animal => animal.Average(static row => row.Place)))
            Console.WriteLine($"| {animal.Key} | {animal.Average(static row => row.Place):0.00} | {animal.Count()} |");

        Console.WriteLine();
        Console.WriteLine("| mode | seconds | krobles per player |");
        Console.WriteLine("|---|---|---|");
        foreach (var mode in content.Host.Modes.Where(static mode => mode.Slot == GameModeConfigSlot.Default && !Endless.Contains(mode.Mode)))
        {
            // With 200 matches a mode gets 20, and with 5 it still gets 1, since a median needs at
            // least one value.
            var played = Play(mode, Math.Max(1, matches / MatchesOfAnimalForOneOfMode));
            Console.WriteLine(
                $"| {mode.Name} | {GetMedian(played.Select(static match => match.Seconds))} "
                + $"| {GetMedian(played.SelectMany(static match => match.Rows, static (_, row) => row.Krobles))} |");
        }

        (int Seconds, (string Animal, int Place, int Krobles)[] Rows)[] Play(HostMode mode, int count) =>
        [
            .. Enumerable.Range(1, count).AsParallel().Select(seed =>
            {
                // The match number is the seed, so the matches differ from each other but are set
                // up alike in each run. They may finish in any order, which affects neither
                // averages nor medians.
                using var host = factory.Create(mode, Players, seed);
                var ticks = 0;
                for (; !host.IsOver; ticks++)
                    host.Tick();
                var names = host.Participants.ToDictionary(static bot => bot.PlayerId, static bot => bot.Name);
                // Ten ticks are a second, and the division drops the rest: 1234 ticks give 123
                // seconds. The results know only the ids of the players, hence the lookup of
                // names.
                return (ticks / 10, host.Match.Results!.Select(row => (names[row.ProfileId], (int)row.Place, row.KroblesTakenAway)).ToArray());
            }),
        ];
    }

    /// <summary>
    /// Takes the upper of the two middle values if the count is even: 1, 2, 3, 4 gives 3. An empty
    /// sequence throws.
    /// </summary>
    private static int GetMedian(IEnumerable<int> values) => values.Order().ToArray() is var sorted ? sorted[sorted.Length / 2] : 0;
}
