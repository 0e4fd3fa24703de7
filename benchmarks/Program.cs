using System.Diagnostics;
using BenchmarkDotNet.Running;
using Benchmarks;
using Benchmarks.ContentBuilder;
using Benchmarks.Desktop;
using Benchmarks.Engine;
using Benchmarks.Fight;
using Benchmarks.GameServer;
using Protocol.Tests.Messages;
using Visual.Hud;

// dotnet run -c Release --project benchmarks -- --filter '*PropertyChange*'
// dotnet run -c Release --project benchmarks -- fuzz 1000000: reads so many damaged messages and a tenth as many packets; another seed may follow.
// dotnet run -c Release --project benchmarks -- server 1000 30: so many players on one server for so many minutes, match after match, while in
// between they take, buy and upgrade; whether matches stay in time, and how long each answer takes. With "fighting" behind it all run and shoot.
// dotnet run -c Release --project benchmarks -- attack 100 1000000: so many damaged packets come to the port of so many players.
// xvfb-run dotnet run -c Release --project benchmarks -- sprites: what drawing sprites costs, beside Raylib's own call.
// LP_NUM_THREADS=0 xvfb-run dotnet run -c Release --project benchmarks -- screen: a designed screen at rest and while it scrolls,
// on one core: several get in each other's way and count twice as much processor time for the same pixels.
// xvfb-run dotnet run -c Release --project benchmarks -- hud: what the interface adds to the frames of a whole match.
// xvfb-run dotnet run -c Release --project benchmarks -- informers: what four players and everything that floats over them adds.
// xvfb-run dotnet run -c Release --project benchmarks -- figures: what it costs to move 60 figures.
// xvfb-run dotnet run -c Release --project benchmarks -- list: a long list that scrolls.
// xvfb-run dotnet run -c Release --project benchmarks -- match 40: so many seconds of a whole match with eight players.
// xvfb-run dotnet run -c Release --project benchmarks -- crowd 40: the same with 40 toys, 60 shots and 60 things on the ground.
// xvfb-run dotnet run -c Release --project benchmarks -- quiet 40: the same with one player who does nothing.
// xvfb-run dotnet run -c Release --project benchmarks -- matches 20: what is left after each of so many matches.
// dotnet run -c Release --project benchmarks -- tick: what the server's side of a match takes of the processor.
// xvfb-run dotnet run -c Release --project benchmarks -- start 5: how long it takes so many times from the command to the lobby.
// xvfb-run dotnet run -c Release --project benchmarks -- tour: how long each screen of the lobby and the first match let their player wait.
// xvfb-run dotnet run -c Release --project benchmarks -- evening 10: whether the whole program holds more after so many matches than after one;
// GALLIUM_NOOP=1 before it and 1 behind it: what it holds itself, without the pictures that software renderers keep for graphics cards.
// dotnet run -c Release --project benchmarks -- economy: what players of all sorts earn, can buy and lack in a year, as tables.
// dotnet run -c Release --project benchmarks -- championship 10000: what a week with so many players costs the server's thread, as a table.
// dotnet run -c Release --project benchmarks -- newcomers 64: how so many newcomers of each sort fare in their first matches, as a table.
// dotnet run -c Release --project benchmarks -- bots 3000: how each animal does in so many matches of bots, and how long they take in each mode, as tables.
// dotnet run -c Release --project benchmarks -- drawings: how long it takes until drawings and sounds are in the game.
if (args is ["economy"])
{
    Economy.Run();
    return;
}
if (args is ["championship", var rivals])
{
    FullChampionship.Run(int.Parse(rivals));
    return;
}
if (args is ["newcomers", var people])
{
    Newcomers.Run(int.Parse(people));
    return;
}
if (args is ["bots", var battles])
{
    BotMatches.Run(int.Parse(battles));
    return;
}
if (args is ["tick"])
{
    MatchTick.Run();
    return;
}
if (args is ["start", var starts])
{
    ProgramStart.Run(int.Parse(starts));
    return;
}
if (args is ["tour"])
{
    LobbyTour.Run();
    return;
}
if (args is ["evening", var evening])
{
    PlayedEvening.Run(int.Parse(evening));
    return;
}
if (args is ["drawings"])
{
    SavedDrawing.Run();
    return;
}
if (args is ["match" or "crowd" or "quiet", var seconds])
{
    WholeMatch.RunFrames(args[0], int.Parse(seconds));
    return;
}
if (args is ["matches", var matches])
{
    WholeMatch.RunMany(int.Parse(matches));
    return;
}
if (args is ["list"])
{
    ListScrolling.Run();
    return;
}
if (args is ["screen"])
{
    DesignedScreen.Run();
    return;
}
if (args is ["hud"])
{
    WholeMatch.RunHud();
    return;
}
if (args is ["informers"])
{
    MatchInterface.Run<InformersScene>();
    return;
}
if (args is ["figures"])
{
    FigureMotion.Run();
    return;
}
if (args is ["sprites"])
{
    SpriteSubmission.Run();
    return;
}
if (args is ["server", var players, var minutes, .. var how])
{
    await ServerLoad.RunAsync(int.Parse(players), int.Parse(minutes), isFighting: how is ["fighting"]);
    return;
}
if (args is ["attack", var attacked, var packets])
{
    await ServerLoad.RunAttackAsync(int.Parse(attacked), int.Parse(packets));
    return;
}
if (args is ["fuzz", var count, .. var seed])
{
    var start = Stopwatch.GetTimestamp();
    var input = new HostileInput(seed.Length > 0 ? int.Parse(seed[0]) : Environment.TickCount);
    var read = input.Damage(int.Parse(count));
    input.DamagePackets(int.Parse(count) / 10);
    Console.WriteLine($"{read} of {count} damaged messages could be read, the others ended in documented errors ({Stopwatch.GetElapsedTime(start):g})");
    return;
}

BenchmarkSwitcher.FromAssembly(typeof(Economy).Assembly).Run(args);
