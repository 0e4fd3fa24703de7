using System.Globalization;
using Game.Common.Definitions.Models.GameModes;

namespace Desktop;

/// <summary>What the command line says.</summary>
internal sealed record Options
{
    public const string Usage =
        "Usage: kroble-arena [--mode N] [--players N] [--character NAME] [--seconds N] [--picture FILE]\n"
        + "Modes: 10 and 11 for beginners, 20 krobles, 40 flag, 101 hot spots, 102 llama, 103 cart.";

    public int Mode { get; private init; } = (int)GameModeCode.BattleForKrobles;

    /// <summary>As many as the mode is made for when it isn't given.</summary>
    public int? Players { get; private init; }

    public string? Character { get; private init; }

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
                "--players" => options with { Players = Number(args[i], value) },
                "--character" => options with { Character = value },
                "--seconds" => options with { EndAfter = TimeSpan.FromSeconds(Number(args[i], value)) },
                "--picture" => options with { Picture = value },
                _ => throw new ArgumentException($"{args[i]} is no option"),
            };
        }
        return options;
    }

    private static int Number(string option, string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var number) && number > 0
        ? number
        : throw new ArgumentException($"{option} needs a number");
}
