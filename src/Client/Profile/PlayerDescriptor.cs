/*
 * Pairs a character skin with the shared player definition. The factory methods accept a skin id,
 * a profile or a definition, and end in the one private constructor.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Profile;

namespace Client.Profile;

/// <summary>The appearance of a player.</summary>
public sealed class PlayerDescriptor
{
    private PlayerDescriptor(CharacterSkinDef skinDef) => SkinDef = skinDef;

    public PlayerDef PlayerDef { get; } = BaseDataFacade.Instance.PlayerDef;

    public CharacterSkinDef SkinDef { get; }

    public static PlayerDescriptor FromSkinId(int skinId) => new(BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs[skinId]);

    /// <summary>
    /// The profile must have a character, because its skin id selects the definition.
    /// </summary>
    public static PlayerDescriptor FromUserProfileEntry(UserProfileProtectedEntry profileEntry) => FromSkinId(profileEntry.Character!.Skin);

    public static PlayerDescriptor FromSkin(CharacterSkinDef skinDef) => new(skinDef);

    /// <summary>
    /// Doesn't override Equals, so collections and == still compare references.
    /// </summary>
    public bool IsEquals(object? other) =>
        other is PlayerDescriptor descriptor && descriptor.PlayerDef == PlayerDef && descriptor.SkinDef.Equals(SkinDef);
}
