using Game.Common.Definitions.Models.Inventory;

namespace Game.Server.Fight;

/// <summary>Sees to it that a participant can be made, also when the definitions lack something that it has brought.</summary>
internal static class KnownItems
{
    private static ILogger Log => field ??= LogManager.GetLogger(typeof(KnownItems));

    /// <summary>Its own things, else those of its character by default, else those of any other character.</summary>
    public static MatchParticipant WithKnownItems(this MatchParticipant participant)
    {
        if (AreKnown(participant))
            return participant;
        var definitions = BaseDataFacade.Instance;
        Log.Error(
            $"{participant.Name} cannot play with skin {participant.SkinId}, weapons {participant.MainWeaponDefId} and "
            + $"{participant.RageWeaponDefId} and perk {participant.PerkDefId}: not all are known");
        var own = definitions.InventoryModel.CharacterSkinDefs.GetValueOrDefault(participant.SkinId)?.CharacterId;
        return definitions.CharacterDefs.Values
            .OrderByDescending(character => character.Id == own)
            .Select(character => participant.Wear(character))
            .First(AreKnown);
    }

    private static MatchParticipant Wear(this MatchParticipant participant, CharacterDef character)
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

        bool IsWeaponKnown(int id, int ownSkinId) => definitions.WeaponDefs.ContainsKey(id)
            && definitions.WeaponSkinDefs.ContainsKey(skin.TryFindOverridesForWeaponDefId(id, out var skinId) ? skinId : ownSkinId);
    }
}
