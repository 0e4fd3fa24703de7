using System.Globalization;
using Game.Common.Definitions.Models.GameModes;

namespace Desktop;

/// <summary>What the command line says.</summary>
internal sealed record Options
{
    public const string Usage =
        "Usage: kroble-arena [--server ADDRESS] [--packs FOLDER] [--seconds N] [--picture FILE]\n"
        + "       kroble-arena --mode N [--character NAME] [--seconds N] [--picture FILE]\n"
        + "       kroble-arena --analyze ADDRESS\n"
        + "With packs, pictures and sounds come from there, as they are given away: the content builder writes them.\n"
        + "With a mode, the game begins in such a match, in a world of its own. Modes: 10 and 11 for beginners, 20 krobles, 40 flag, 101 hot spots, 102 llama, 103 cart.";

    /// <summary>Of a match to begin with, for those who work on matches; none for the whole game.</summary>
    public int? Mode { get; private init; }

    public string? Character { get; private init; }

    /// <summary>Where others serve the game, as <c>host:port</c>. Otherwise this machine does.</summary>
    public string? Server { get; private init; }

    /// <summary>Packs with all pictures and sounds. Otherwise they are made of the drawings.</summary>
    public string? Packs { get; private init; }

    /// <summary>The server whose pictures and sounds are all to be loaded once, with the time that each takes.</summary>
    public string? Analyze { get; private init; }

    /// <summary>Leaves by itself.</summary>
    public TimeSpan? EndAfter { get; private init; }

    /// <summary>Gets the last frame.</summary>
    public string? Picture { get; private init; }

    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i += 2)
        {
            if (i + 1 == args.Length)
                throw new ArgumentException($"{args[i]} needs a value");
            var value = args[i + 1];
            options = args[i] switch
            {
                "--mode" => options with { Mode = Number(args[i], value) },
                "--server" => options with { Server = value },
                "--packs" => options with { Packs = value },
                "--analyze" => options with { Analyze = value },
                "--character" => options with { Character = value },
                "--seconds" => options with { EndAfter = TimeSpan.FromSeconds(Number(args[i], value)) },
                "--picture" => options with { Picture = value },
                _ => throw new ArgumentException($"{args[i]} is no option"),
            };
        }
        if (options.Character is not null)
            options = options with { Mode = options.Mode ?? (int)GameModeCode.BattleForKrobles };
        return options;
    }

    private static int Number(string option, string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var number) && number > 0
        ? number
        : throw new ArgumentException($"{option} needs a number");
}
