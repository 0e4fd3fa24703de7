using Autofac;
using Engine.Graphics;

namespace Client.Themes;

/// <summary>Registers the colour themes and the text effects.</summary>
/// <param name="file">The path of "themes.json", or null for plain themes.</param>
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
