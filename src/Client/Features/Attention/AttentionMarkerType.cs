namespace Client.Features;

/// <summary>Why a dot asks the player to look.</summary>
public enum AttentionMarkerType
{
    None = 0,
    NewCharacter = 1,

    /// <summary>There are enough cards for the next level of a character.</summary>
    UpdateAvailable = 2,
    NewCustomization = 3,

    /// <summary>There are enough cards to get the thing.</summary>
    CustomizationWithEnoughCards = 4,

    /// <summary>A weapon or a perk.</summary>
    NewBattleEquipment = 5,
    OtherNew = 99,
}

public static class AttentionMarkerTypeExtensions
{
    /// <summary>Where several apply, the heaviest one shows.</summary>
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

    /// <summary>The picture of the dot; none where nothing waits.</summary>
    public static string? GetSpriteName(this AttentionMarkerType type) => type switch
    {
        AttentionMarkerType.None => null,
        AttentionMarkerType.NewBattleEquipment => AttentionMarkerType.NewCharacter.GetSpriteName(),
        AttentionMarkerType.CustomizationWithEnoughCards => AttentionMarkerType.NewCustomization.GetSpriteName(),
        _ => $"Icons-icon_marker_{type.ToString().ToLowerInvariant()}",
    };
}
