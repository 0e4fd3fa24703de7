using System.Globalization;
using Client.Server;
using Game.Common.Definitions.Models.GameModes;

namespace Desktop;

/// <summary>The command line options.</summary>
internal sealed record Options
{
    public const string Usage =
        """
        Usage: kroble-arena [LINK] [OPTIONS]

          LINK                  invitation link of a team to join
          --server HOST:PORT    plays on this server instead of a local one

        To try something out:
          --mode N              starts directly in a match with bots, with a separate player: 20 krobles battle, 40 flag,
                                101 hot spots, 102 llama, 103 train; an unknown number lists all modes
          --character NAME      character for that match (mode 20 without --mode); an unknown name lists all characters
          --packs FOLDER        loads pictures and sounds from the packs that the content builder has written to this folder
          --seconds N           quits after N seconds
          --picture FILE        saves a screenshot before quitting

        To measure a server's downloads:
          --analyze HOST:PORT   downloads and loads every asset of a server, prints the time that each took, and quits
          --content DIR         content directory on that server, if it has several
          --resources N         version of the assets
        """;

    /// <summary>The mode of a match to start directly, for development. Null starts the game as usual.</summary>
    public int? Mode { get; private init; }

    public string? Character { get; private init; }

    /// <summary>The address of the server as <c>host:port</c>, or null to start a local one.</summary>
    public string? Server { get; private init; }

    /// <summary>The invitation link of a team.</summary>
    public string? Link { get; private init; }

    /// <summary>The folder with packed pictures and sounds, or null to compile them from their sources.</summary>
    public string? Packs { get; private init; }

    /// <summary>The address of a server whose pictures and sounds are only loaded, to measure the time that each takes.</summary>
    public string? Analyze { get; private init; }

    /// <summary>The content of that server to load. By default, the server decides.</summary>
    public ConfigContent Content { get; private init; } = new();

    /// <summary>The time from the loading screen until the game quits by itself. Null means that it doesn't.</summary>
    public TimeSpan? EndAfter { get; private init; }

    /// <summary>The file for a screenshot of the last frame.</summary>
    public string? Picture { get; private init; }

    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i += 2)
        {
            // Links come without an option, because that is how systems pass them to the program that opens them.
            if (args[i].Contains("/dl/", StringComparison.OrdinalIgnoreCase))
            {
                options = options with { Link = args[i] };
                i--;
                continue;
            }
            string Value() => i + 1 < args.Length ? args[i + 1] : throw new ArgumentException($"{args[i]} requires a value");
            options = args[i] switch
            {
                "--mode" => options with { Mode = Number(args[i], Value()) },
                "--server" => options with { Server = Address(args[i], Value()) },
                "--packs" => options with { Packs = Value() },
                "--analyze" => options with { Analyze = Address(args[i], Value()) },
                "--content" => options with { Content = options.Content with { ContentDir = Value() } },
                "--resources" => options with { Content = options.Content with { ResourcesVersion = Number(args[i], Value()) } },
                "--character" => options with { Character = Value() },
                "--seconds" => options with { EndAfter = TimeSpan.FromSeconds(Number(args[i], Value())) },
                "--picture" => options with { Picture = Value() },
                _ => throw new ArgumentException($"Unknown option {args[i]}"),
            };
        }
        if (options.Character is not null)
            options = options with { Mode = options.Mode ?? (int)GameModeCode.BattleForKrobles };
        if (options is { Mode: not null, Server: not null })
            throw new ArgumentException("--mode and --character cannot be combined with --server");
        return options;
    }

    /// <summary>Checks an address. Without its port, the game would use another one and report a lost connection.</summary>
    private static string Address(string option, string value) =>
        Uri.TryCreate($"http://{value}", UriKind.Absolute, out var address)
        && address.PathAndQuery == "/" && value.EndsWith($":{address.Port}", StringComparison.Ordinal)
            ? value
            : throw new ArgumentException($"{option} requires HOST:PORT");

    private static int Number(string option, string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var number) && number > 0
        ? number
        : throw new ArgumentException($"{option} requires a positive number");
}
