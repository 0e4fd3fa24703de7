/*
 * Turns the command line into an exit code. The first argument picks the path: serve goes through
 * ServeOptions.Parse to ServeCommand, simulate reads its own option pairs and runs one match, and
 * anything else ends in Fail. Usage errors are thrown as ArgumentException from any depth and
 * become exit code 2, while the listed failures at run time become 1. Results go to standard
 * output as JSON, usage errors and state differences to standard error.
 */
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
    Usage: kroble-server serve [OPTIONS]
           kroble-server simulate [OPTIONS]

    serve: runs a game server until Ctrl+C. When ready, it prints its addresses as a line of JSON.
      --listen ADDRESS[:PORT]       HTTP address for server discovery and content; the game uses TCP on the next port.
                                    Default: 127.0.0.1 and two free ports
      --store FOLDER                folder of the player database. Default: KrobleArena/server in the user's data folder
      --role User|Moderator|Admin   role of everyone who signs in. Default: User
      --lessons on|off              whether new players start with the tutorial matches. Default: on
      --match MODE                  puts everyone who signs in into a match of this mode, with bots
      --character NAME              character of everyone who signs in
      --speed N                     runs matches N times as fast
      --ab-tests NAME[,NAME]        runs these A/B tests, each with half of the players in group b. Available:
                                    hard_currency_location, warmup_common_resources
      --log LEVEL                   minimum log level. Default: Warning; Trace includes the decisions of bots
      --clock TIME                  starts the server's clock at this time (UTC), such as 2027-01-25T18:00

    simulate: plays a match between bots, faster than real time, and prints the result as a line of JSON.
      --mode N      number of the game mode. Default: 20; an unknown number lists all modes
      --players N   number of bots. Default: 4
      --seed N      seed of the random numbers: the same seed gives the same match. Default: 1
    """;

// Created before the try block, because Serve changes the level of this same instance later.
var logging = new ConsoleLogging();
LogManager.Initialize(logging);
try
{
    // Checked before the command is chosen, so "serve --help" prints the usage instead of reaching
    // the option parser.
    if (args.Any(static argument => argument is "--help" or "-h"))
    {
        Console.WriteLine(Usage);
        return 0;
    }
    // Serve is awaited here, inside the try block, so that the exceptions of a running server also
    // reach the handlers below.
    return args switch
    {
        ["simulate", .. var options] => Simulate(options),
        ["serve", .. var options] => await Serve(ServeOptions.Parse(options)),
        _ => Fail("The first argument must be serve or simulate"),
    };
}
catch (ArgumentException exception)
{
    return Fail(exception.Message);
}
catch (Exception exception)
    when (exception is ContentException or IOException or InvalidOperationException or UnauthorizedAccessException or SocketException or SqliteException)
{
    ConsoleLogging.WriteMessage(exception.Message);
    return 1;
}

Task<int> Serve(ServeOptions options)
{
    // Has to come before RunAsync, so that the chosen level already applies while the server
    // starts.
    logging.MinLevel = options.Log;
    return ServeCommand.RunAsync(options);
}

static int Fail(string message)
{
    Console.Error.WriteLine($"{message}. See --help for all options.");
    return 2;
}

static int Simulate(string[] options)
{
    // The keys double as the list of known options, and the values are the defaults. A repeated
    // option overwrites the earlier one.
    var values = new Dictionary<string, long> { ["--mode"] = (long)GameModeCode.BattleForKrobles, ["--players"] = 4, ["--seed"] = 1 };
    // Options are read in pairs of name and value. With "--players 3 --seed", i = 0 stores 3, then
    // i = 2 finds no value because i + 1 equals the length of 3, and throws.
    for (var i = 0; i < options.Length; i += 2)
    {
        if (!values.ContainsKey(options[i]))
            throw new ArgumentException($"Unknown option {options[i]}");
        // TryParse accepts a minus sign, so negative numbers need their own check.
        if (i + 1 == options.Length || !long.TryParse(options[i + 1], CultureInfo.InvariantCulture, out var value) || value < 0)
            throw new ArgumentException($"{options[i]} requires a number");
        values[options[i]] = value;
    }
    // This check also guarantees that the cast to int below can't cut off a larger number.
    if (values["--players"] is < 1 or > MatchFactory.MaxPlayers)
        throw new ArgumentException($"--players must be between 1 and {MatchFactory.MaxPlayers}");

    var factory = MatchFactory.Load();
    var report = Simulation.Run(
        factory, new SimulationOptions(factory.GetMode(values["--mode"]), (int)values["--players"], values["--seed"]));
    Console.WriteLine(JsonSerializer.Serialize(report, JsonSerializerOptions.Web));
    foreach (var difference in report.Differences)
        Console.Error.WriteLine(difference);
    // A mirror that never received a snapshot has no differences, either.
    return report is { Finished: true, MirrorDifferences: 0, FullStateBytes: > 0 } ? 0 : 1;
}

// Declared as internal, because it is public by default, as in web sites, and would conflict with other programs.
internal partial class Program;
