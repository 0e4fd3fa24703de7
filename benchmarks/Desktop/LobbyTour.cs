using System.Diagnostics;
using System.Runtime;
using Benchmarks.Engine;
using Client.Battle;
using Engine.Input;
using Engine.Running;
using Engine.Ui;
using Game.Common.Entities.Room;

namespace Benchmarks.Desktop;

/// <summary>
/// Measures how long players wait: from each click in the lobby until the screen is visible, and from the battle button until they can walk.
/// Each screen is opened twice, because the first time takes longer.
/// </summary>
internal static class LobbyTour
{
    private const double MaxMs = 100.0;
    private const double MaxSecondsToMatch = 10.0;
    private const int MaxDepth = 2;

    // A click that hasn't opened a screen by then doesn't open any.
    private static readonly TimeSpan OpenTimeout = TimeSpan.FromSeconds(1);

    // Buttons that leave the lobby, such as those that start a match or delete the account.
    private static readonly string[] Leaving = ["Play", "Exit", "Delete"];

    public static void Run()
    {
        var openings = new List<Opening>();
        PlayedGame.Run(speed: 1, game => Play(game, openings));
        Console.WriteLine("    ms   own processor time   compiling   collecting   drawing    KB   again, ms   own   screen");
        foreach (var (_, path, first, second) in openings.OrderByDescending(static opening => opening.First.Time))
        {
            Console.WriteLine(
                $"{first.Time.TotalMilliseconds,6:0} {first.Own.TotalMilliseconds,20:0.0} {first.Compiling.TotalMilliseconds,11:0.0} "
                + $"{first.Collecting.TotalMilliseconds,12:0.0} {first.Drawing.TotalMilliseconds,9:0.0} {first.Bytes / 1024,5} "
                + $"{second.Time.TotalMilliseconds,11:0} {second.Own.TotalMilliseconds,5:0}   {path}");
        }
        var times = openings.ConvertAll(static opening => opening.First.Time.TotalMilliseconds);
        Budget.Report($"the slowest of {openings.Count} screens, when it first opens", times.Max(), MaxMs, "ms");
        Budget.Report("the same when it opens again", openings.Max(static opening => opening.Second.Time.TotalMilliseconds), MaxMs, "ms");
    }

    private static IEnumerable<bool> Play(PlayedGame game, List<Opening> openings)
    {
        while (!game.IsInLobby)
            yield return true;
        using var meter = new FrameMeter(static () => ThreadTime.Now);
        // Wait for a second, as no player clicks sooner.
        foreach (var _ in PlayedGame.Wait(1f).Concat(game.GoBack()).Concat(Explore(game, openings, meter, [])).Concat(game.GoBack()).Concat(Walk(game)))
            yield return true;
    }

    /// <summary>Clicks the buttons of the topmost screen and of those that open, except for those that leave the lobby.</summary>
    private static IEnumerable<bool> Explore(PlayedGame game, List<Opening> openings, FrameMeter meter, string[] path)
    {
        var screen = game.Screen!;
        var names = game.FindButtons().ConvertAll(static button => GetName(button));
        foreach (var name in names.Distinct().Where(static name => !Leaving.Contains(name.Split('/')[^1])))
        {
            if (Find() is not { } button)
                continue;
            var measurements = new Measurement[2];
            for (var i = 0; i < measurements.Length && Find() is { } again; i++)
            {
                foreach (var _ in PlayedGame.Click(again))
                    yield return true;
                var start = Measurement.Now(meter);
                yield return true;
                while (game.Screen == screen && Stopwatch.GetElapsedTime(0) - start.Time < OpenTimeout)
                    yield return true;
                if (game.Screen == screen || !game.IsInLobby)
                    break;
                measurements[i] = Measurement.Now(meter).Since(start);
                var opened = game.Screen?.SceneObject.Name ?? "";
                string[] openedPath = [.. path, opened];
                if (i == 0 && openings.Exists(opening => opening.Screen == opened))
                    break;
                if (i == 0)
                {
                    openings.Add(new Opening(opened, string.Join(" > ", openedPath), measurements[0], default));
                }
                else
                {
                    openings[openings.FindIndex(opening => opening.Screen == opened)] =
                        openings.Find(opening => opening.Screen == opened)! with { Second = measurements[1] };
                }
                if (i == 1 && openedPath.Length < MaxDepth)
                {
                    foreach (var _ in Explore(game, openings, meter, openedPath))
                        yield return true;
                }
                foreach (var _ in game.GoBack(screen))
                    yield return true;
            }
            foreach (var _ in game.GoBack(screen))
                yield return true;

            Button? Find() => game.Screen == screen ? game.FindButtons().Find(button => GetName(button) == name) : null;
        }
    }

    /// <summary>Starts a match and walks. The match is against bots, since there are no other players.</summary>
    private static IEnumerable<bool> Walk(PlayedGame game)
    {
        foreach (var _ in PlayedGame.Click(game.FindButtons().Find(static button => button.SceneObject.Name == "Play")!))
            yield return true;
        var start = Stopwatch.GetTimestamp();
        while (game.Client.RoomController.Room is not { Type: RoomTypeCode.Battle } || !game.IsShown)
            yield return true;
        var match = ((BattleRoom)game.Client.RoomController.Room).Match!;
        var firstPosition = match.ControlledPlayer?.CurrentStateToView?.Position;
        while (match.ControlledPlayer?.CurrentStateToView?.Position is not { } now || now == (firstPosition ??= now))
        {
            PlayedGame.Press(Key.D);
            yield return true;
        }
        Budget.Report("from the battle button to walking, with bots", Stopwatch.GetElapsedTime(start).TotalSeconds, MaxSecondsToMatch, "s");
    }

    /// <summary>Returns a name that the buttons in all rows of a list share.</summary>
    private static string GetName(Button button)
    {
        var parent = button.Transform.Parent;
        return $"{parent?.SceneObject.Name}/{button.SceneObject.Name}";
    }

    private sealed record Opening(string Screen, string Path, Measurement First, Measurement Second);

    /// <param name="Time">The time until the screen is visible.</param>
    /// <param name="Own">The CPU time of the game's thread, without drawing.</param>
    /// <param name="Compiling">The part of it that the JIT compiler has taken.</param>
    /// <param name="Collecting">The pauses for garbage collection.</param>
    /// <param name="Drawing">The CPU time in the graphics library.</param>
    /// <param name="Bytes">The allocated bytes.</param>
    private readonly record struct Measurement(TimeSpan Time, TimeSpan Own, TimeSpan Compiling, TimeSpan Collecting, TimeSpan Drawing, long Bytes)
    {
        public static Measurement Now(FrameMeter meter) => new(
            Stopwatch.GetElapsedTime(0), ThreadTime.Now - meter.Graphics, JitInfo.GetCompilationTime(currentThread: true),
            GC.GetTotalPauseDuration(), meter.Graphics, GC.GetAllocatedBytesForCurrentThread());

        public Measurement Since(Measurement start) => new(
            Time - start.Time, Own - start.Own, Compiling - start.Compiling, Collecting - start.Collecting, Drawing - start.Drawing, Bytes - start.Bytes);
    }
}
