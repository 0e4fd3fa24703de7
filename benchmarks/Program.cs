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

// Usage: dotnet run -c Release --project benchmarks -- NAME [ARGUMENTS]
//
//   --filter '*PropertyChange*'         micro-benchmarks, by BenchmarkDotNet
//
// Server and match:
//   server PLAYERS MINUTES [fighting]   a full server: tick delays, garbage collections, memory and response times. Players play match after match
//                                       and shop in between; with "fighting" they also run and shoot all the time
//   attack PLAYERS PACKETS              the same server while damaged packets arrive
//   fuzz MESSAGES [SEED]                parses damaged messages, and a tenth as many damaged packets
//   tick                                processor time of a match's tick on the server
//   championship PLAYERS                time that the server thread spends on a week of the championship
//
// Game design, simulated with bots, as tables:
//   economy                             what different players earn, can buy and lack within a year
//   newcomers PLAYERS                   how the first matches go for different kinds of new players
//   bots MATCHES                        how well each character does, and how long matches take in each mode
//
// Client. These open a window: put xvfb-run before the command on a machine without a screen.
//   start TIMES                         time from the command to the lobby
//   tour                                time that every screen of the lobby and the first match take to open
//   evening MATCHES                     memory of the program after each match. GALLIUM_NOOP=1 leaves out the textures that software renderers
//                                       keep in memory: use it with one match
//   match SECONDS                       frame times and allocations of a match with eight players
//   crowd SECONDS                       the same with 40 toys, 60 shots and 60 objects on the ground
//   quiet SECONDS                       the same with one idle player, which should allocate nothing
//   matches COUNT                       memory that is still in use after each match
//   hud, informers                      cost of the interface of a match, and of the names and bars above players and toys
//   screen                              a screen at rest and while it scrolls. LP_NUM_THREADS=0 makes the software renderer use one core, which
//                                       gives steadier numbers
//   list, figures, sprites              a long list that scrolls, 60 animated figures, 10,000 sprites next to Raylib's own call
//
// Client without a window:
//   monkey STEPS [SEED]                 plays at random, mostly in the lobby, and reports errors and screens that can't be left
//
// Content:
//   drawings                            time to build all drawings and sounds, and until a saved drawing is in the running game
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
if (args is ["monkey", var steps, .. var monkeySeed])
{
    LobbyMonkey.Run(int.Parse(steps), monkeySeed.Length > 0 ? int.Parse(monkeySeed[0]) : Environment.TickCount);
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
