using Game.Common.Definitions.Models.Profile;
using static Game.Common.Protocol.PlayerMessage;

namespace Game.Common.Helpers;

public static class UserProfileName
{
    public const int NameMinimumLength = 4;
    public const int NameMaximumLength = 12;

    /// <summary>Trims a name and checks its length; whether it is still free only the game server knows.</summary>
    public static bool TryFixAndValidate(string? name, out string? nameFixed, out ChangeNameStatus status)
    {
        nameFixed = name?.Trim();
        var isValid = nameFixed is { Length: >= NameMinimumLength and <= NameMaximumLength };
        status = isValid ? ChangeNameStatus.Success : ChangeNameStatus.InvalidLength;
        return isValid;
    }

    /// <summary>Every first name with every last name that is not too long for it.</summary>
    public static IReadOnlyList<string> GetNames(this UserNameParts parts) =>
        [.. parts.FirstNames.SelectMany(_ => parts.LastNames, static (first, last) => $"{first} {last}").Where(static name => TryFixAndValidate(name, out _, out _))];
}
