/*
 * Checks the skin, weapons and perk of a participant against the loaded definitions and replaces
 * all four together if one is unknown. The replacement tries the default items of each character,
 * starting with the one the skin belongs to, and takes the first set that passes the same check.
 */
using Game.Common.Definitions.Models.Inventory;

namespace Game.Server.Fight;

/// <summary>Makes sure that a match can start even if the definitions don't contain all items of a participant.</summary>
internal static class KnownItems
{
    private static ILogger Log => field ??= LogManager.GetLogger(typeof(KnownItems));

    /// <summary>Returns the participant, if necessary with the default items of the same or of another character.</summary>
    public static MatchParticipant WithKnownItems(this MatchParticipant participant)
    {
        if (AreKnown(participant))
            return participant;
        var definitions = BaseDataFacade.Instance;
        Log.Error(
            $"{participant.Name} cannot play with skin {participant.SkinId}, weapons {participant.MainWeaponDefId} and "
            + $"{participant.RageWeaponDefId} and perk {participant.PerkDefId}: not all are known");
        // Null if the skin itself is unknown. Then no character matches below, and they are tried
        // in the order of the definitions.
        var own = definitions.InventoryModel.CharacterSkinDefs.GetValueOrDefault(participant.SkinId)?.CharacterId;
        // True sorts before false, so the participant's own character comes first. The sets are
        // created and checked one at a time; First throws if none passes.
        return definitions.CharacterDefs.Values
            .OrderByDescending(character => character.Id == own)
            .Select(character => participant.WithDefaultItems(character))
            .First(AreKnown);
    }

    /// <summary>
    /// Returns a copy in which name, team, level and the other values stay the same.
    /// </summary>
    private static MatchParticipant WithDefaultItems(this MatchParticipant participant, CharacterDef character)
    {
        var worn = character.DefaultItems;
        return participant with
        {
            SkinId = worn.Skin,
            MainWeaponDefId = worn.MainWeapon,
            RageWeaponDefId = worn.RageWeapon,
            PerkDefId = worn.Perk,
        };
    }

    private static bool AreKnown(MatchParticipant participant)
    {
        var definitions = BaseDataFacade.Instance;
        return definitions.InventoryModel.CharacterSkinDefs.TryGetValue(participant.SkinId, out var skin)
            && definitions.CharacterDefs.ContainsKey(skin.CharacterId)
            && definitions.PerkDefs.ContainsKey(participant.PerkDefId)
            && IsWeaponKnown(participant.MainWeaponDefId, skin.MainWeaponSkinDefId)
            && IsWeaponKnown(participant.RageWeaponDefId, skin.RageWeaponSkinDefId);

        // A skin may override the look of a particular weapon. Without an override, the weapon
        // skin that belongs to the character skin must exist.
        bool IsWeaponKnown(int id, int ownSkinId) => definitions.WeaponDefs.ContainsKey(id)
            && definitions.WeaponSkinDefs.ContainsKey(skin.TryFindOverridesForWeaponDefId(id, out var skinId) ? skinId : ownSkinId);
    }
}
