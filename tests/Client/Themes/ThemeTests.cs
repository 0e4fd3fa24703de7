using System.Text.Json;
using System.Text.RegularExpressions;
using Client.Rewards;
using Client.Themes;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Ui;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Themes;

public class ThemeTests
{
    private static readonly string Content = Path.Combine(ContentBuilder.ContentCompiler.FindFolder(AppContext.BaseDirectory), "themes.json");

    [Fact]
    public void EveryThemeHasItsColours()
    {
        var (colors, texts) = ThemeFile.Read(File.ReadAllText(Content));
        var themes = new ColorThemeConfigs(colors);
        Assert.All(Enum.GetValues<ColorThemeCode>(), code => Assert.NotEqual(default, themes.GetThemeForCode(code).RewardGlowSprite));
        Assert.Same(themes.GetThemeForCode(ColorThemeCode.LegendaryRareness), themes.GetTheme(ClientStuffType.Resources_BpMultipliers, RarenessCode.Regular));
        Assert.Same(themes.GetThemeForCode(ColorThemeCode.RareRareness), themes.GetTheme(ClientStuffType.Character, RarenessCode.Rare));
        Assert.Equal(default, new ColorThemeConfigs(null).GetThemeForRareness(RarenessCode.Rare).RewardGlowSprite);

        using var effects = new TextEffectConfigs(texts, NullLogger.Instance);
        Assert.All(Enum.GetValues<TextEffectThemeId>(), id => Assert.NotNull(effects.GetTheme(id)));
        Assert.Same(effects.Default, effects.GetTheme((TextEffectThemeId)7));
        Assert.NotNull(effects.GetTheme(TextEffectThemeId.Winner)!.EffectTexture);
    }

    [Fact]
    public void PlayerNamesHaveTheEffectOfTheirStatus()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using ITextEffectConfigs effects = new TextEffectConfigs(ThemeFile.Read(File.ReadAllText(Content)).Texts, NullLogger.Instance);
        var name = new SceneObject("Name");
        var label = name.AddComponent<Label>();
        // The theme may be set before its screen is shown.
        name.SetActive(false);
        var widget = name.AddComponent<TextEffectWidget>();
        widget.Theme = effects.GetNameTheme(isVip: false, isWinner: true);
        name.SetActive(true);
        Assert.Same(effects.GetTheme(TextEffectThemeId.Winner)!.EffectTexture, label.Material!.GetTexture("_FaceTex"));

        widget.Theme = effects.GetNameTheme(isVip: false);
        Assert.Equal((effects.Default!.VertexColor, Shader.Standard), (label.Color, label.Material!.Shader));

        widget.Theme = effects.GetNameTheme(isVip: true, isWinner: true);
        Assert.Same(effects.GetTheme(TextEffectThemeId.VipPass)!.EffectTexture, label.Material!.GetTexture("_FaceTex"));
    }

    [Fact]
    public void TexturesOfTextEffectsExist()
    {
        var pictures = Path.Combine(Path.GetDirectoryName(Content)!, "pictures", "interface");
        var drawn = Directory.EnumerateFiles(pictures, "*.svg", SearchOption.AllDirectories).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        var names = Regex.Matches(File.ReadAllText(Content), "\"Texture\": \"(.*?)\"").Select(static match => match.Groups[1].Value).ToArray();
        Assert.NotEmpty(names);
        Assert.Subset(drawn!, names.ToHashSet());
        // A text with a texture can't have a gradient: one of the two would be ignored silently.
        Assert.Throws<JsonException>(() =>
            ThemeFile.Read("""{ "Colors": {}, "Texts": { "Default": { "Texture": "kite", "Gradient": { "0": "#FFFFFF" } } } }"""));
    }

    /// <summary>An error that is only noticed later would break the lobby.</summary>
    [Theory]
    [InlineData("\"#EAF1FF\"", "\"#EAF1FG\"", "line 5: \"#EAF1FG\" is no colour")]
    [InlineData("\"0.6\"", "\"half\"", "line ")]
    public void ErrorsInTheThemeFileAreReportedAtTheStart(string correct, string wrong, string expected)
    {
        var path = Path.GetTempFileName();
        File.WriteAllText(path, File.ReadAllText(Content).Replace(correct, wrong, StringComparison.Ordinal));
        var message = Assert.Throws<InvalidOperationException>(() => ThemeFile.Open(path)).Message;
        Assert.StartsWith($"{path}, {expected}", message, StringComparison.Ordinal);
        File.Delete(path);
    }

    [Theory]
    [InlineData(0f, new[] { 0, 64, 128, 191 })]
    [InlineData(180f, new[] { 255, 191, 128, 64 })]
    public void GradientsRunFromSideToSide(float angle, int[] reds)
    {
        var gradient = new Gradient((0f, Color.Black), (1f, Color.Red));
        var pixels = GradientGenerator.GetLinear(gradient, 4, angle, TextureWrapMode.Mirror).ReadPixels();
        Assert.All(pixels.Chunk(4), row => Assert.All(row.Zip(reds), pair => Assert.InRange(pair.First.R, pair.Second - 1, pair.Second + 1)));
    }
}
