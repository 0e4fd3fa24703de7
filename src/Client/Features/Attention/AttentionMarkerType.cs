namespace Client.Features;

/// <summary>The reasons to mark something with a dot.</summary>
public enum AttentionMarkerType
{
    None = 0,
    NewCharacter = 1,

    /// <summary>The player has enough cards to upgrade a character.</summary>
    UpdateAvailable = 2,
    NewCustomization = 3,

    /// <summary>The player has enough cards to unlock an item.</summary>
    CustomizationWithEnoughCards = 4,

    /// <summary>A weapon or a perk.</summary>
    NewBattleEquipment = 5,
    OtherNew = 99,
}

public static class AttentionMarkerTypeExtensions
{
    /// <summary>Returns the priority of a marker. If several apply, the highest one is shown.</summary>
    public static int GetSortingWeight(this AttentionMarkerType type) => type switch
    {
        AttentionMarkerType.NewCharacter => 100,
        AttentionMarkerType.OtherNew => 50,
        AttentionMarkerType.NewBattleEquipment => 40,
        AttentionMarkerType.NewCustomization => 30,
        AttentionMarkerType.CustomizationWithEnoughCards => 25,
        AttentionMarkerType.UpdateAvailable => 10,
        _ => 0,
    };

    /// <summary>Returns the sprite of the dot, or null if there is none.</summary>
    public static string? GetSpriteName(this AttentionMarkerType type) => type switch
    {
        AttentionMarkerType.None => null,
        AttentionMarkerType.NewBattleEquipment => AttentionMarkerType.NewCharacter.GetSpriteName(),
        AttentionMarkerType.CustomizationWithEnoughCards => AttentionMarkerType.NewCustomization.GetSpriteName(),
        _ => $"Icons-icon_marker_{type.ToString().ToLowerInvariant()}",
    };
}
