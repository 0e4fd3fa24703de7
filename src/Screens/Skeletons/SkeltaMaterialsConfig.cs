using Engine.Graphics;

namespace Screens.Skeletons;

/// <summary>The materials of figures on a canvas.</summary>
public interface ISkeltaMaterialsConfig
{
    Material GraphicDefault { get; }

    /// <summary>For figures whose dark parts are tinted.</summary>
    Material GraphicTintBlack { get; }

    Material GraphicAdditive { get; }

    Material GraphicMultiply { get; }

    Material GraphicScreen { get; }
}

/// <inheritdoc cref="ISkeltaMaterialsConfig"/>
public sealed class SkeltaMaterialsConfig : ISkeltaMaterialsConfig
{
    public Material GraphicDefault { get; init; } = Material.Default;

    // The default material tints dark parts as well.
    public Material GraphicTintBlack { get; init; } = Material.Default;

    public Material GraphicAdditive { get; init; } = Material.Additive;

    public Material GraphicMultiply { get; init; } = Material.Multiply;

    public Material GraphicScreen { get; init; } = Material.Screen;
}
