namespace Game.Common.Helpers;

/// <summary>A location id is a static location id, which names the arena, with a number below 100 behind it.</summary>
public static class LocationIdHelper
{
    private const int SubLocations = 100;

    public static int EncodeLocationId(int staticId, int dynamicId) =>
        dynamicId < SubLocations
            ? staticId * SubLocations + dynamicId
            : throw new ArgumentException($"Sub-location ID should be < 100: \"{dynamicId}\"");

    public static (int StaticId, int DynamicId) DecodeLocationId(int locationId) => (locationId / SubLocations, locationId % SubLocations);
}
