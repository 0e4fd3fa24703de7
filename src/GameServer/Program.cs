using System.Globalization;
using System.Net.Sockets;
using System.Text.Json;
using ContentBuilder;
using Core.Logging;
using Game.Common.Definitions.Models.GameModes;
using GameServer;
using GameServer.Matches;
using GameServer.Serving;
using Microsoft.Data.Sqlite;

const string Usage =
    """
    Usage: kroble-server serve [OPTION VALUE]...
             --listen ADDRESS[:PORT]       where players find it; only this machine does otherwise. The game takes the next port
             --store FOLDER                keeps its players there
             --role User|Moderator|Admin   what everybody may do
             --lessons on|off              newcomers first play the matches that explain the game
             --match MODE                  whoever signs in is in such a match with bots at once
             --character NAME              whom he plays there
             --speed N                     matches run so many times as fast
             --tests NAME[,NAME]           every other player gets the new way: hard_currency_location, warmup_common_resources
             --log LEVEL                   how much it tells: Warning otherwise, Trace for all that bots are up to
             --clock TIME                  days and seasons go on from there: 2027-01-25T18:00
           kroble-server simulate [--mode N] [--players N] [--seed N]
             lets bots play a match, and tells how it went as a line of JSON
    """;

var logging = new ConsoleLogging();
LogManager.Initialize(logging);
try
{
    if (args.Any(static argument => argument is "--help" or "-h"))
    {
        Console.WriteLine(Usage);
        return 0;
    }
    return args switch
    {
        ["simulate", .. var options] => Simulate(options),
        ["serve", .. var options] => await Serve(ServeOptions.Parse(options)),
        _ => Fail("It can serve or simulate"),
    };
}
catch (ArgumentException exception)
{
    return Fail(exception.Message);
}
catch (Exception exception) when (exception is ContentException or IOException or InvalidOperationException or UnauthorizedAccessException or SocketException or SqliteException)
{
    ConsoleLogging.Tell(exception.Message);
    return 1;
}

Task<int> Serve(ServeOptions options)
{
    logging.Least = options.Log;
    return ServeCommand.RunAsync(options);
}

static int Fail(string message)
{
    Console.Error.WriteLine($"{message}. --help lists what there is.");
    return 2;
}

static int Simulate(string[] options)
{
    var values = new Dictionary<string, long> { ["--mode"] = (long)GameModeCode.BattleForKrobles, ["--players"] = 4, ["--seed"] = 1 };
    for (var i = 0; i < options.Length; i += 2)
    {
        if (!values.ContainsKey(options[i]))
            throw new ArgumentException($"There is no option {options[i]}");
        if (i + 1 == options.Length || !long.TryParse(options[i + 1], CultureInfo.InvariantCulture, out var value) || value < 0)
            throw new ArgumentException($"{options[i]} needs a number");
        values[options[i]] = value;
    }
    if (values["--players"] is < 1 or > MatchFactory.MaxPlayers)
        throw new ArgumentException($"--players must be from 1 to {MatchFactory.MaxPlayers}");

    var factory = MatchFactory.Load();
    var report = Simulation.Run(
        factory, new SimulationOptions(factory.GetMode(values["--mode"]), (int)values["--players"], values["--seed"]));
    Console.WriteLine(JsonSerializer.Serialize(report, JsonSerializerOptions.Web));
    foreach (var difference in report.Differences)
        Console.Error.WriteLine(difference);
    // A mirror that never got anything has no differences either.
    return report is { Finished: true, MirrorDifferences: 0, FullStateBytes: > 0 } ? 0 : 1;
}

// Otherwise it becomes public, as for a web site, and stands in the way of other programs.
internal partial class Program;
