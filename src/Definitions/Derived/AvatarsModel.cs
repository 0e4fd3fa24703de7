/*
 * Flattens the avatar groups into one lookup from avatar id to the unlock type of its group.
 */
using Game.Common.Definitions.Models.Profile;

namespace Game.Common.Definitions.Derived;

public sealed class AvatarsModel(AvatarsDef avatarsDef)
{
    public int FallbackId { get; } = avatarsDef.FallbackId;

    /// <summary>
    /// ToDictionary throws if an avatar id occurs twice, even within one group.
    /// </summary>
    public IReadOnlyDictionary<int, AvatarsGroupUnlockType> AvatarIds { get; } = avatarsDef.AvatarsGroupDefs
        .SelectMany(group => group.AvatarId, (group, id) => (id, group.UnlockType))
        .ToDictionary(avatar => avatar.id, avatar => avatar.UnlockType);
}
