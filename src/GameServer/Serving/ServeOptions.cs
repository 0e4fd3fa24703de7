using System.Globalization;
using System.Net;
using Game.Common.ABTest;
using Game.Common.Entities.Account;
using Microsoft.Extensions.Logging;

namespace GameServer.Serving;

/// <summary>The command line options of the server.</summary>
internal sealed record ServeOptions
{
    private const int MaxSpeed = 1000;

    /// <summary>The names of all A/B tests that the client supports. Append new ones: the order decides the groups of the players.</summary>
    public static readonly string[] KnownAbTests = [AbTestNames.HardCurrencyLocation, AbTestNames.WarmupCommonResources];

    /// <summary>The folder of the player store.</summary>
    public string Store { get; private init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "KrobleArena", "server");

    /// <summary>The HTTP address for discovery and content. The game uses the next port. If the port is 0, the server chooses both.</summary>
    public IPEndPoint Address { get; private init; } = new(IPAddress.Loopback, 0);

    /// <summary>The role of everyone who signs in.</summary>
    public UserRoleCode Role { get; private init; }

    /// <summary>The speed of matches as a multiple of real time, to test what comes after them.</summary>
    public int Speed { get; private init; } = 1;

    /// <summary>Whether new players start with the tutorial matches.</summary>
    public bool HasLessons { get; private init; } = true;

    /// <summary>The mode number of the match that everyone who signs in joins at once, or null for none.</summary>
    public int? ModeNumber { get; private init; }

    /// <summary>The character of everyone who signs in.</summary>
    public string? Character { get; private init; }

    /// <summary>The names of the running A/B tests.</summary>
    public IReadOnlyList<string> AbTests { get; private init; } = [];

    /// <summary>The minimum log level.</summary>
    public LogLevel Log { get; private init; } = LogLevel.Warning;

    /// <summary>The clock of days and seasons, which can be set to another time for tests.</summary>
    public TimeProvider Time { get; private init; } = TimeProvider.System;

    public static ServeOptions Parse(IReadOnlyList<string> args)
    {
        var options = new ServeOptions();
        for (var i = 0; i < args.Count; i += 2)
        {
            string Value() => i + 1 < args.Count ? args[i + 1] : throw new ArgumentException($"{args[i]} requires a value");
            options = args[i] switch
            {
                "--store" => options with { Store = Path.GetFullPath(Value()) },
                "--listen" => options with
                {
                    // A plain number would also be valid, as 7000 means 0.0.27.88. The game also needs the next port.
                    Address = Value().AsSpan().ContainsAny('.', ':') && IPEndPoint.TryParse(Value(), out var address) && address.Port < IPEndPoint.MaxPort
                        ? address
                        : throw new ArgumentException($"--listen requires an IP address with an optional port below {IPEndPoint.MaxPort}, not {Value()}"),
                },
                "--role" => options with
                {
                    Role = Enum.TryParse<UserRoleCode>(Value(), ignoreCase: true, out var role) && Enum.IsDefined(role)
                        ? role
                        : throw new ArgumentException($"--role must be User, Moderator or Admin, not {Value()}"),
                },
                "--speed" => options with
                {
                    Speed = int.TryParse(Value(), CultureInfo.InvariantCulture, out var speed) && speed is >= 1 and <= MaxSpeed
                        ? speed
                        : throw new ArgumentException($"--speed must be between 1 and {MaxSpeed}"),
                },
                "--lessons" => options with
                {
                    HasLessons = Value() is "on" or "off" ? Value() == "on" : throw new ArgumentException("--lessons must be on or off"),
                },
                "--match" => options with
                {
                    ModeNumber = int.TryParse(Value(), CultureInfo.InvariantCulture, out var mode)
                        ? mode
                        : throw new ArgumentException("--match requires the number of a mode"),
                },
                "--character" => options with { Character = Value() },
                "--ab-tests" => options with
                {
                    AbTests = Value().Split(',') is var tests && tests.All(KnownAbTests.Contains)
                        ? tests
                        : throw new ArgumentException($"--ab-tests must be one or more of {string.Join(", ", KnownAbTests)}, not {Value()}"),
                },
                "--log" => options with
                {
                    Log = Enum.TryParse<LogLevel>(Value(), ignoreCase: true, out var level) && Enum.IsDefined(level)
                        ? level
                        : throw new ArgumentException($"--log must be one of {string.Join(", ", Enum.GetNames<LogLevel>())}, not {Value()}"),
                },
                "--clock" => options with
                {
                    Time = DateTimeOffset.TryParse(Value(), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var start)
                        ? new MovedClock(start - DateTimeOffset.UtcNow)
                        : throw new ArgumentException($"--clock requires a date and time such as 2027-01-25T18:00, not {Value()}"),
                },
                _ => throw new ArgumentException($"Unknown option {args[i]}"),
            };
        }
        return options;
    }
}

/// <summary>The system clock with a constant offset.</summary>
internal sealed class MovedClock(TimeSpan distance) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + distance;
}
