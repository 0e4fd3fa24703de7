namespace ContentBuilder.Sounds;

/// <summary>Converts names of notes into MIDI keys: C4 is the key 60.</summary>
internal static class Pitch
{
    public static int? ReadKey(string text) =>
        text.Length is 2 or 3 && char.IsAsciiDigit(text[^1]) && ReadClass(text[..^1]) is { } note ? note + 12 * (text[^1] - '0' + 1) : null;

    /// <summary>Returns how many semitones a note such as F# or Bb is above C, or null if the name is invalid.</summary>
    public static int? ReadClass(string name)
    {
        var note = name.Length is 1 or 2 ? "C D EF G A B".IndexOf(name[0]) : -1;
        if (note < 0 || name[0] == ' ')
            return null;
        return name.Length == 1 ? note : name[1] switch { '#' => note + 1, 'b' => note - 1, _ => null };
    }

    public static double GetHertz(double key) => 440 * Math.Pow(2, (key - 69) / 12);
}
