using Engine.Graphics;

namespace Screens.Skeletons;

/// <summary>What figures on a canvas are drawn with.</summary>
public interface ISkeltaMaterialsConfig
{
    Material GraphicDefault { get; }

    /// <summary>For figures that shine where they are dark.</summary>
    Material GraphicTintBlack { get; }

    Material GraphicAdditive { get; }

    Material GraphicMultiply { get; }

    Material GraphicScreen { get; }
}

/// <inheritdoc cref="ISkeltaMaterialsConfig"/>
public sealed class SkeltaMaterialsConfig : ISkeltaMaterialsConfig
{
    public Material GraphicDefault { get; init; } = Material.Default;

    // The standard one tints dark places by itself.
    public Material GraphicTintBlack { get; init; } = Material.Default;

    public Material GraphicAdditive { get; init; } = Material.Additive;

    public Material GraphicMultiply { get; init; } = Material.Multiply;

    public Material GraphicScreen { get; init; } = Material.Screen;
}
