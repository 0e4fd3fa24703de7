/*
 * Classifies battle boosters and maps them to resource types and back by their offset from
 * ResourceType.BattleBooster. The booster types come from the enum and the resources from that
 * list, so a new enum member enters both.
 */
namespace Game.Common.Definitions.Derived;

public static class BattleBoosterExtensions
{
    public static IReadOnlyList<BattleBoosterType> AllBoosterTypes { get; } =
        [.. Enum.GetValues<BattleBoosterType>().Where(type => type != BattleBoosterType.Undefined)];

    /// <summary>
    /// Must stay below AllBoosterTypes, because static initializers run in textual order and this
    /// one reads that list.
    /// </summary>
    public static IReadOnlyList<ResourceType> BoosterResources { get; } = [.. AllBoosterTypes.Select(ConvertToResourceType)];

    public static bool IsInsurance(this BattleBoosterType boosterType) => boosterType == BattleBoosterType.KroblesInsurance;

    /// <summary>
    /// Compares a range, so a member with a value between these two also counts as a percent
    /// booster.
    /// </summary>
    public static bool IsKroblePercent(this BattleBoosterType boosterType) =>
        boosterType is >= BattleBoosterType.KroblesPercentLvl1 and <= BattleBoosterType.KroblesPercentLvl3;

    public static bool IsBattleBooster(this ResourceType resourceType) => BoosterResources.Contains(resourceType);

    public static ResourceType ConvertToResourceType(this BattleBoosterType boosterType) => ResourceType.BattleBooster + (int)boosterType;

    /// <summary>
    /// Only meaningful if IsBattleBooster is true, because the subtraction doesn't check the range.
    /// </summary>
    public static BattleBoosterType ConvertToBattleBoosterType(this ResourceType resourceType) =>
        (BattleBoosterType)(resourceType - ResourceType.BattleBooster);

    /// <summary>Whether both boosters belong to the same group. Only one booster of each group can be active.</summary>
    public static bool IsSameBoosterGroup(this BattleBoosterType lhs, BattleBoosterType rhs) =>
        (lhs.IsInsurance() && rhs.IsInsurance()) || (lhs.IsKroblePercent() && rhs.IsKroblePercent());

    /// <summary>Returns the factor for the krobles of a match, or 0 if the booster has none.</summary>
    public static int ConvertToMultiplierValue(this BattleBoosterType boosterType) => boosterType switch
    {
        BattleBoosterType.KroblesPercentLvl1 => 2,
        BattleBoosterType.KroblesPercentLvl2 => 5,
        BattleBoosterType.KroblesPercentLvl3 => 10,
        _ => 0,
    };
}
