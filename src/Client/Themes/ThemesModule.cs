using Autofac;
using Engine.Graphics;

namespace Client.Themes;

/// <summary>The looks of things and texts.</summary>
/// <param name="file">"themes.json"; without it all are plain.</param>
public sealed class ThemesModule(string? file) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        var themes = file is null
            ? new(static () => (new ColorThemesConfig([]), new TextEffectsConfig([], [], [new(TextEffectThemeId.Default, Material.Default, Color.Black)])))
            : ThemeFile.Open(file);
        builder.Register(_ => themes.Value.Colors).SingleInstance();
        builder.Register(_ => themes.Value.Texts).SingleInstance();
        builder.RegisterType<ColorThemeConfigs>().As<IColorThemeConfigs>().SingleInstance();
        builder.RegisterType<TextEffectConfigs>().As<ITextEffectConfigs>().SingleInstance();
    }
}
