using Benchmarks.Fight;
using ContentBuilder;
using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using GameServer.Matches;

namespace Benchmarks.GameServer;

/// <summary>Shows how newcomers do in their first matches: the three introductory ones, and then ten krobles battles in a row.</summary>
internal static class Newcomers
{
    private const int Battles = 10;

    private static readonly GameModeCode[] First =
        [GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2];

    public static void Run(int people)
    {
        LogManager.Initialize(new NoLogging());
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(Environment.CurrentDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var factory = new MatchFactory(content.Host);
        Console.WriteLine("| | match | won, % | gap up to a fifth, % | median gap, % | deaths | idle, s | pursuing enemies | seconds |");
        Console.WriteLine("|---|---|---|---|---|---|---|---|---|");
        foreach (var habits in new[] { Habits.Child, Habits.NonPlayer, Habits.Gamer })
        {
            var evenings = Enumerable.Range(1, people).AsParallel().AsOrdered().Select(seed => PlayEvening(habits, seed)).ToArray();
            for (var match = 0; match < First.Length + Battles; match++)
            {
                Print(
                    habits.Name,
                    match < First.Length ? $"{(int)First[match]}" : $"20, {match - First.Length + 1}",
                    [.. evenings.Select(evening => evening[match])]);
            }
            Print(habits.Name, "20, all", [.. evenings.SelectMany(static evening => evening.Skip(First.Length))]);
        }

        NewcomerMatch[] PlayEvening(Habits habits, int seed)
        {
            var matches = new List<NewcomerMatch>();
            foreach (var code in First.Concat(Enumerable.Repeat(GameModeCode.BattleForKrobles, Battles)))
            {
                var mode = NewcomerMatch.MeetAfter(matches.Count(static match => match.IsWon), factory.GetMode((long)code), content.Host);
                matches.Add(NewcomerMatch.Play(factory, mode, habits, seed * 100 + matches.Count, matches.Count));
            }
            return [.. matches];
        }
    }

    private static void Print(string name, string match, NewcomerMatch[] played)
    {
        var middle = played.Select(static one => one.Gap).Order().ElementAt(played.Length / 2);
        Console.WriteLine(
            $"| {name} | {match} | {GetPercent(static one => one.IsWon):0} | {GetPercent(static one => one.Gap <= 0.2f):0} | {100f * middle:0} "
            + $"| {played.Average(static one => one.Falls):0.0} | {played.Average(static one => one.IdleSeconds):0.0} "
            + $"| {played.Average(static one => one.Toys):0.0} | {played.Average(static one => one.Seconds):0} |");

        float GetPercent(Func<NewcomerMatch, bool> condition) => 100f * played.Count(condition) / played.Length;
    }
}
