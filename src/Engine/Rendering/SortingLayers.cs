using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>The sorting layers of the world, back to front. Names are case-insensitive.</summary>
public static class SortingLayers
{
    public const string Default = "Default";

    private static readonly string[] Names =
        [Default, "Traps", "Aim", "Collectors", "Main", "Bullets", "VfxAlphaBlend", "VfxPremultiply", "PvPUI", "PvPText"];

    /// <summary>Returns the index of a layer. If the name is unknown, logs an error and returns the default layer.</summary>
    public static int IndexOf(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return 0;
        for (var i = 0; i < Names.Length; i++)
        {
            if (Names[i].Equals(name, StringComparison.OrdinalIgnoreCase))
                return i;
        }
        GraphicsLog.ErrorOnce($"There is no sorting layer {name}.");
        return 0;
    }

    public static string NameOf(int index) => Names[index];
}
