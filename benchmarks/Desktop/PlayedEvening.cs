using System.Globalization;
using Engine.Input;
using Game.Common.Entities.Room;

namespace Benchmarks.Desktop;

/// <summary>
/// Measures the memory of the program after each of many matches, back in the lobby. With GALLIUM_NOOP=1, the software renderer draws nothing
/// and keeps no pictures in memory, as if they were on a graphics card. It then leaks a little memory in each frame, so that only the first
/// match counts.
/// </summary>
internal static class PlayedEvening
{
    private const int Speed = 40;
    private const double MaxMb = 250.0;

    public static void Run(int matches)
    {
        var sizes = new List<double>();
        PlayedGame.Run(Speed, game => Play(game, matches, sizes));
        if (Environment.GetEnvironmentVariable("GALLIUM_NOOP") == "1")
            Budget.Report("the program's own memory after the first match", sizes[0], MaxMb, "MB");
        else
            Console.WriteLine($"The memory of the program and its renderer after {matches} matches is {sizes[^1] / sizes[0]:P0} of that after the first one");
    }

    private static IEnumerable<bool> Play(PlayedGame game, int matches, List<double> sizes)
    {
        while (!game.IsInLobby)
            yield return true;
        for (var match = 1; match <= matches; match++)
        {
            foreach (var _ in game.GoBack())
                yield return true;
            PlayedGame.Press(Key.Enter);
            while (game.Client.RoomController.Room?.Type != RoomTypeCode.Battle || !game.IsShown)
                yield return true;
            foreach (var _ in game.GoBack().Concat(PlayedGame.Wait(3f)))
                yield return true;
            sizes.Add(GetOwnMemory() / 1024.0);
            Console.WriteLine($"match {match,2}: {sizes[^1]:0} MB, {GC.GetTotalMemory(forceFullCollection: true) >> 20} of them in use by .NET");
        }
    }

    /// <summary>Returns the memory in KB, without files that the system can drop. Memory that is mapped twice counts once.</summary>
    private static long GetOwnMemory() => File.ReadLines("/proc/self/smaps_rollup")
        .Where(static line => line.StartsWith("Pss_Anon:", StringComparison.Ordinal) || line.StartsWith("Pss_Shmem:", StringComparison.Ordinal))
        .Sum(static line => long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1], CultureInfo.InvariantCulture));
}
