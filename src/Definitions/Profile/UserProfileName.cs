using System.Buffers;
using System.Globalization;
using System.Text;
using Game.Common.Definitions.Models.Profile;
using static Game.Common.Protocol.PlayerMessage;

namespace Game.Common.Helpers;

public static class UserProfileName
{
    public const int NameMinimumLength = 4;
    public const int NameMaximumLength = 12;

    // Letters of India and Thailand carry up to three.
    private const int MostMarks = 3;

    // Names stand in texts with markup and placeholders.
    private static readonly SearchValues<char> Forbidden = SearchValues.Create("<>{}$#");

    // The game brings these along. Of other signs, as of small pictures, many see only a box.
    private static readonly SearchValues<char> Signs = SearchValues.Create("^`´¨°©®™№★☆♡♥❤☀✓●○■□▲△▼▽◆◇");

    /// <summary>Trims a name and checks its length; whether it is still free only the game server knows.</summary>
    public static bool TryFixAndValidate(string? name, out string? nameFixed, out ChangeNameStatus status)
    {
        nameFixed = name?.Trim();
        var isValid = nameFixed is { Length: >= NameMinimumLength and <= NameMaximumLength };
        status = isValid ? ChangeNameStatus.Success : ChangeNameStatus.InvalidLength;
        return isValid;
    }

    /// <summary>Nobody may look like somebody else, or like nobody: no letter of a name is unseen, or turns the others round.</summary>
    public static bool HasPlainLetters(string name)
    {
        if (name.AsSpan().ContainsAny(Forbidden))
            return false;
        // None stands alone.
        var marks = MostMarks;
        foreach (var letter in name.EnumerateRunes())
        {
            // Blank letters, marks that only choose a form, and those for which there are whole letters: "É" could be written in two ways.
            // Of what is rare only Chinese has fonts everywhere.
            if (letter.Value is (>= 0x300 and <= 0x36F) or 0x115F or 0x1160 or 0x17B4 or 0x17B5 or (>= 0x180B and <= 0x180F) or 0x2800 or 0x3164
                or (>= 0xFE00 and <= 0xFE0F) or 0xFFA0 or (>= 0x10000 and < 0x20000) or >= 0xE0000)
            {
                return false;
            }
            switch (Rune.GetUnicodeCategory(letter))
            {
                case UnicodeCategory.NonSpacingMark when marks++ < MostMarks:
                    break;
                case UnicodeCategory.OtherSymbol or UnicodeCategory.ModifierSymbol when !Signs.Contains((char)letter.Value):
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Control or UnicodeCategory.Format
                    or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned:
                    return false;
                default:
                    marks = 0;
                    break;
            }
        }
        return true;
    }

    /// <summary>Every first name with every last name that is not too long for it.</summary>
    public static IReadOnlyList<string> GetNames(this UserNameParts parts) =>
        [.. parts.FirstNames.SelectMany(_ => parts.LastNames, static (first, last) => $"{first} {last}").Where(static name => TryFixAndValidate(name, out _, out _))];
}
