using ContentBuilder.Assets;
using ContentBuilder.Effects;
using ContentBuilder.Figures;
using ContentBuilder.Pictures;
using ContentBuilder.Settings;
using ContentBuilder.Sounds;

namespace ContentBuilder.Tests.Assets;

public sealed class WholeContentTests
{
    [Fact]
    public void NothingThatTheGameAsksForHasAPlaceholder()
    {
        var design = ContentCompiler.Compile(ContentFolder.Original).Definitions;
        // Songs take long to make, and which banks there are can be told without.
        var sounds = new SoundBanks().Find(ContentFolder.Original).Select(static bank => SoundBanks.GetId(bank.Url));
        var report = AssetCompiler.CompileTo(
            ContentFolder.Original,
            // Stays, so that the next run draws only what has changed.
            Path.Combine(AppContext.BaseDirectory, "assets"),
            [new PictureSource(design), new FigureSource(), new EffectBundleSource(), new SettingsSource()],
            [.. ImpliedIds.List(design).Except(sounds)]);
        Assert.Empty(report.Missing);
    }
}
