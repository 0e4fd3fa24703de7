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

    // Letters of Indian and Thai scripts have up to three combining marks.
    private const int MaxMarks = 3;

    // Names are inserted into texts with markup and placeholders.
    private static readonly SearchValues<char> Forbidden = SearchValues.Create("<>{}$#");

    // The game's fonts contain these symbols. Many players see other ones, including emoji, only as a box.
    private static readonly SearchValues<char> Signs = SearchValues.Create("^`´¨°©®™№★☆♡♥❤☀✓●○■□▲△▼▽◆◇");

    /// <summary>Trims a name and checks its length. Only the game server knows whether it is still available.</summary>
    public static bool TryFixAndValidate(string? name, out string? nameFixed, out ChangeNameStatus status)
    {
        nameFixed = name?.Trim();
        var isValid = nameFixed is { Length: >= NameMinimumLength and <= NameMaximumLength };
        status = isValid ? ChangeNameStatus.Success : ChangeNameStatus.InvalidLength;
        return isValid;
    }

    /// <summary>
    /// Whether a name has no markup, no symbols that fonts lack, and nothing invisible by which it could differ from another one. Similar letters of
    /// different scripts are allowed.
    /// </summary>
    public static bool HasPlainLetters(string name)
    {
        if (name.AsSpan().ContainsAny(Forbidden))
            return false;
        // A name can't start with a mark that is drawn over the letter before it.
        var marks = MaxMarks;
        foreach (var letter in name.EnumerateRunes())
        {
            // Rejects blank letters, marks that only select a variant, and marks for which there are composed letters: "É" could be written in two
            // ways. Of the rare scripts, only Chinese has fonts everywhere.
            if (letter.Value is (>= 0x300 and <= 0x36F) or 0x115F or 0x1160 or 0x17B4 or 0x17B5 or (>= 0x180B and <= 0x180F) or 0x2800 or 0x3164
                or (>= 0xFE00 and <= 0xFE0F) or 0xFFA0 or (>= 0x10000 and < 0x20000) or >= 0xE0000)
            {
                return false;
            }
            switch (Rune.GetUnicodeCategory(letter))
            {
                case UnicodeCategory.NonSpacingMark when marks++ < MaxMarks:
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

    /// <summary>Returns all combinations of a first and a last name that have a valid length.</summary>
    public static IReadOnlyList<string> GetNames(this UserNameParts parts) =>
    [
        .. parts.FirstNames.SelectMany(_ => parts.LastNames, static (first, last) => $"{first} {last}")
            .Where(static name => TryFixAndValidate(name, out _, out _)),
    ];
}
