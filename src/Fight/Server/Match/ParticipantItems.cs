/*
 * Lets ServerMatch add participants whose equipment is missing from the definitions. A participant
 * with known items passes through unchanged; otherwise the problem is logged and the skin, both
 * weapons and the perk are exchanged as one set, because the skin determines the character and the
 * weapon skins.
 */
using Game.Common.Definitions.Models.Inventory;

namespace Game.Server.Fight;

/// <summary>Makes sure that a match can start even if the definitions don't contain all items of a participant.</summary>
internal static class ParticipantItems
{
    private static ILogger Log => field ??= LogManager.GetLogger(typeof(ParticipantItems));

    /// <summary>Returns the participant, if necessary with the default items of the same or of another character.</summary>
    public static MatchParticipant ReplaceUnknownItems(this MatchParticipant participant)
    {
        if (AreItemsKnown(participant))
            return participant;
        var definitions = BaseDataFacade.Instance;
        Log.Error(
            $"{participant.Name} cannot play with skin {participant.SkinId}, weapons {participant.MainWeaponDefId} and "
            + $"{participant.RageWeaponDefId} and perk {participant.PerkDefId}: not all are known");
        // Stays null for an unknown skin, which leaves no character preferred in the sorting
        // below.
        var characterId = definitions.InventoryModel.CharacterSkinDefs.GetValueOrDefault(participant.SkinId)?.CharacterId;
        // Descending order puts the matching character, for which the comparison is true, at the
        // front. Default items are checked as well, since they can be unknown too. If no character
        // has a complete set, First throws and the match isn't created.
        return definitions.CharacterDefs.Values
            .OrderByDescending(character => character.Id == characterId)
            .Select(character => participant.WithDefaultItems(character))
            .First(AreItemsKnown);
    }

    private static MatchParticipant WithDefaultItems(this MatchParticipant participant, CharacterDef character)
    {
        var defaultItems = character.DefaultItems;
        return participant with
        {
            SkinId = defaultItems.Skin,
            MainWeaponDefId = defaultItems.MainWeapon,
            RageWeaponDefId = defaultItems.RageWeapon,
            PerkDefId = defaultItems.Perk,
        };
    }

    /// <summary>
    /// The skin is looked up first because the character and weapon skin checks depend on it.
    /// Grave, pedestal and level aren't checked.
    /// </summary>
    private static bool AreItemsKnown(MatchParticipant participant)
    {
        var definitions = BaseDataFacade.Instance;
        return definitions.InventoryModel.CharacterSkinDefs.TryGetValue(participant.SkinId, out var skin)
            && definitions.CharacterDefs.ContainsKey(skin.CharacterId)
            && definitions.PerkDefs.ContainsKey(participant.PerkDefId)
            && IsWeaponKnown(participant.MainWeaponDefId, skin.MainWeaponSkinDefId)
            && IsWeaponKnown(participant.RageWeaponDefId, skin.RageWeaponSkinDefId);

        // Both the weapon and its look must be defined. The look is the skin's override for this
        // weapon id, or defaultSkinId if there is none.
        bool IsWeaponKnown(int id, int defaultSkinId) => definitions.WeaponDefs.ContainsKey(id)
            && definitions.WeaponSkinDefs.ContainsKey(skin.TryFindOverridesForWeaponDefId(id, out var skinId) ? skinId : defaultSkinId);
    }
}
