using System.Globalization;
using Client.Server;
using Game.Common.Definitions.Models.GameModes;

namespace Desktop;

/// <summary>What the command line says.</summary>
internal sealed record Options
{
    public const string Usage =
        """
        Usage: kroble-arena [LINK] [OPTION VALUE]...
          LINK                 joins the team of the friend who has sent it
          --server HOST:PORT   plays on that server instead of one on this machine
          --mode N             begins in such a match, with players of its own: 20 krobles, 40 flag, 101 hot spots, 102 llama, 103 train; a wrong one lists all
          --character NAME     plays this character there; a wrong one lists all
          --packs FOLDER       takes pictures and sounds from the packs that the content builder has written there
          --seconds N          ends by itself
          --picture FILE       saves what the window shows at the end
          --analyze HOST:PORT  only loads everything that a server has, and tells how long each thing took
          --content DIR        takes it from this directory there, where a server keeps several
          --resources N        asks for this version of it
        """;

    /// <summary>Of a match to begin with, for those who work on matches; none for the whole game.</summary>
    public int? Mode { get; private init; }

    public string? Character { get; private init; }

    /// <summary>Where others serve the game, as <c>host:port</c>. Otherwise this machine does.</summary>
    public string? Server { get; private init; }

    /// <summary>To somebody's team.</summary>
    public string? Link { get; private init; }

    /// <summary>Packs with all pictures and sounds. Otherwise they are made of the drawings.</summary>
    public string? Packs { get; private init; }

    /// <summary>The server whose pictures and sounds are all to be loaded once, with the time that each takes.</summary>
    public string? Analyze { get; private init; }

    /// <summary>What of it is to be loaded; the server's own choice when nothing is said.</summary>
    public ConfigContent Content { get; private init; } = new();

    /// <summary>Leaves by itself.</summary>
    public TimeSpan? EndAfter { get; private init; }

    /// <summary>Gets the last frame.</summary>
    public string? Picture { get; private init; }

    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i += 2)
        {
            // It comes alone: whoever opens links knows no options.
            if (args[i].Contains("/dl/", StringComparison.OrdinalIgnoreCase))
            {
                options = options with { Link = args[i] };
                i--;
                continue;
            }
            string Value() => i + 1 < args.Length ? args[i + 1] : throw new ArgumentException($"{args[i]} needs a value");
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
                _ => throw new ArgumentException($"There is no option {args[i]}"),
            };
        }
        if (options.Character is not null)
            options = options with { Mode = options.Mode ?? (int)GameModeCode.BattleForKrobles };
        if (options is { Mode: not null, Server: not null })
            throw new ArgumentException("--mode and --character need the server on this machine");
        return options;
    }

    /// <summary>Without its port the game would knock at another door, and look as if the line were down.</summary>
    private static string Address(string option, string value) =>
        Uri.TryCreate($"http://{value}", UriKind.Absolute, out var address) && address.PathAndQuery == "/" && value.EndsWith($":{address.Port}", StringComparison.Ordinal)
            ? value
            : throw new ArgumentException($"{option} needs HOST:PORT");

    private static int Number(string option, string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var number) && number > 0
        ? number
        : throw new ArgumentException($"{option} needs a number above 0");
}
