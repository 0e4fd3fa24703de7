namespace Game.Common.Definitions.Models.Inventory;

/// <summary>What a new player starts with. Not used: the server creates profiles without it.</summary>
public class InitialProfile
{
    public int[] InventoryItemIds = [];
    public InitialSlots? InitialSlots;
    public int[] CharacterIds = [];
    public bool IsTutorialShown;
    public GameModeCode GameMode;
    public FeatureCode[] AvailableFeatures = [];
}

public class InitialSlots
{
    public int Character;
}
