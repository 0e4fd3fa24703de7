namespace Game.Common.Helpers;

/// <summary>Encodes location ids: the static location id, which identifies the arena, times 100, plus a number below 100.</summary>
public static class LocationIdHelper
{
    private const int SubLocations = 100;

    public static int EncodeLocationId(int staticId, int dynamicId) =>
        dynamicId < SubLocations
            ? staticId * SubLocations + dynamicId
            : throw new ArgumentException($"Sub-location ID should be < 100: \"{dynamicId}\"");

    public static (int StaticId, int DynamicId) DecodeLocationId(int locationId) => (locationId / SubLocations, locationId % SubLocations);
}
