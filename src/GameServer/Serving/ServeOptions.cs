using System.Globalization;
using System.Net;
using Game.Common.ABTest;
using Game.Common.Entities.Account;
using Microsoft.Extensions.Logging;

namespace GameServer.Serving;

/// <summary>What the command line says.</summary>
internal sealed record ServeOptions
{
    private const int MostSpeed = 1000;

    private static readonly string[] KnownTests = [AbTestNames.HardCurrencyLocation, AbTestNames.WarmupCommonResources];

    /// <summary>Where the players are kept.</summary>
    public string Store { get; private init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "KrobleArena", "server");

    /// <summary>For discovery and content. The game itself takes the next port.</summary>
    public IPEndPoint Address { get; private init; } = new(IPAddress.Loopback, 0);

    /// <summary>Of everybody who signs in.</summary>
    public UserRoleCode Role { get; private init; }

    /// <summary>How much faster than usual matches run, for those who test what comes after them.</summary>
    public int Speed { get; private init; } = 1;

    /// <summary>Newcomers play the matches that explain the game.</summary>
    public bool HasLessons { get; private init; } = true;

    /// <summary>Whoever signs in is in such a match at once.</summary>
    public int? Match { get; private init; }

    /// <summary>Whom he plays there.</summary>
    public string? Character { get; private init; }

    /// <summary>Of something new: every other player sees it, and the rest what was there before.</summary>
    public IReadOnlyList<string> Tests { get; private init; } = [];

    /// <summary>From which level on it tells what happens.</summary>
    public LogLevel Log { get; private init; } = LogLevel.Warning;

    /// <summary>The clock by which days and seasons go. It may stand elsewhere for those who test what comes with them.</summary>
    public TimeProvider Time { get; private init; } = TimeProvider.System;

    public static ServeOptions Parse(IReadOnlyList<string> args)
    {
        var options = new ServeOptions();
        for (var i = 0; i < args.Count; i += 2)
        {
            string Value() => i + 1 < args.Count ? args[i + 1] : throw new ArgumentException($"{args[i]} needs a value");
            options = args[i] switch
            {
                "--store" => options with { Store = Path.GetFullPath(Value()) },
                "--listen" => options with
                {
                    // A number alone would be an address, too: 7000 stands for 0.0.27.88.
                    Address = Value().AsSpan().ContainsAny('.', ':') && IPEndPoint.TryParse(Value(), out var address)
                        ? address
                        : throw new ArgumentException($"--listen needs an address, not {Value()}"),
                },
                "--role" => options with
                {
                    Role = Enum.TryParse<UserRoleCode>(Value(), ignoreCase: true, out var role) && Enum.IsDefined(role)
                        ? role
                        : throw new ArgumentException($"--role needs a role, not {Value()}"),
                },
                "--speed" => options with
                {
                    Speed = int.TryParse(Value(), CultureInfo.InvariantCulture, out var speed) && speed is >= 1 and <= MostSpeed
                        ? speed
                        : throw new ArgumentException($"--speed must be from 1 to {MostSpeed}"),
                },
                "--lessons" => options with { HasLessons = Value() is "on" or "off" ? Value() == "on" : throw new ArgumentException("--lessons can be on or off") },
                "--match" => options with
                {
                    Match = int.TryParse(Value(), CultureInfo.InvariantCulture, out var mode) ? mode : throw new ArgumentException("--match needs a number"),
                },
                "--character" => options with { Character = Value() },
                "--tests" => options with
                {
                    Tests = Value().Split(',') is var tests && tests.All(KnownTests.Contains)
                        ? tests
                        : throw new ArgumentException($"--tests takes {string.Join(" and ", KnownTests)}, with a comma between them, not {Value()}"),
                },
                "--log" => options with
                {
                    Log = Enum.TryParse<LogLevel>(Value(), ignoreCase: true, out var level) && Enum.IsDefined(level)
                        ? level
                        : throw new ArgumentException($"--log needs a level, not {Value()}"),
                },
                "--clock" => options with
                {
                    Time = DateTimeOffset.TryParse(Value(), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var start)
                        ? new MovedClock(start - DateTimeOffset.UtcNow)
                        : throw new ArgumentException($"--clock needs a time, not {Value()}"),
                },
                _ => throw new ArgumentException($"There is no option {args[i]}"),
            };
        }
        return options;
    }
}

/// <summary>Goes as the machine's does, but is ahead of it or behind.</summary>
internal sealed class MovedClock(TimeSpan distance) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + distance;
}
