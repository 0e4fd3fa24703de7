using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using Client.App;
using ContentBuilder.Assets;
using ContentBuilder.Effects;
using ContentBuilder.Figures;
using ContentBuilder.Pictures;
using ContentBuilder.Settings;
using ContentBuilder.Sounds;
using Engine.Graphics;
using Lobby.App;
using Screens.Resources;

namespace ContentBuilder.Tests.Assets;

public sealed partial class WholeContentTests
{
    private static readonly Type[] Code = [typeof(IResourceManager), typeof(GameClient), typeof(MetaRoom)];

    [Fact]
    public void NothingThatTheGameAsksForHasAPlaceholder()
    {
        var design = ContentCompiler.Compile(ContentFolder.Original).Definitions;
        // Songs take long to make, and which banks there are can be told without.
        var sounds = new SoundBanks().Find(ContentFolder.Original).Select(static bank => SoundBanks.GetId(bank.Url));
        var asked = Code.SelectMany(FindStrings).Select(static text => Id().Match(text)).Where(static id => id.Success)
            .Select(static id => id.Groups[1].Value.ToLowerInvariant()).ToHashSet();
        Assert.Contains("skeltas_effects_shield", asked);
        // Stays, so that the next run draws only what has changed.
        var output = Path.Combine(AppContext.BaseDirectory, "assets");
        var report = AssetCompiler.CompileTo(
            ContentFolder.Original,
            output,
            [new PictureSource(design), new FigureSource(design.PlayerDef), new EffectBundleSource(), new SettingsSource()],
            [.. ImpliedIds.List(design).Union(asked).Except(sounds)]);
        Assert.Empty(report.Missing);

        // The first start has nothing else to show.
        using var first = new InterfacePictures(output, InterfacePictures.LoadingScreen);
        Assert.All(["loading", "logo", "kroble", "loading_nappo"], static name => Assert.True(SpriteLibrary.Contains(name), name));
    }

    /// <summary>Players would read its name instead. Some names are put together of parts.</summary>
    [Fact]
    public void NoTextThatTheCodeNamesIsMissing()
    {
        string[] others = ["ARSENAL_SORTING_TYPE", "IK_GUN", "LC_ALL", "LC_MESSAGES", "REGEX_DEFAULT_MATCH_TIMEOUT"];
        var written = File.ReadAllText(Path.Combine(ContentFolder.Original, "texts", "en.json"));
        Assert.All(
            Code.SelectMany(FindStrings).Where(static text => TextKey().IsMatch(text)).Except(others),
            key => Assert.Contains(key, written, StringComparison.Ordinal));
    }

    /// <summary>All that stand as a whole in the code of a project.</summary>
    private static IEnumerable<string> FindStrings(Type member)
    {
        using var file = new PEReader(File.OpenRead(member.Assembly.Location));
        var metadata = file.GetMetadataReader();
        for (var text = metadata.GetNextHandle(default(UserStringHandle)); !text.IsNil; text = metadata.GetNextHandle(text))
            yield return metadata.GetUserString(text);
    }

    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+$")]
    private static partial Regex TextKey();

    // The first matches ask for everything by names of their own.
    [GeneratedRegex("^(?:tutorials_initialtutorial_)?((?:atlases|core|fxs|prefabs|skeltas|sounds|textures)_\\w*[a-z0-9])$", RegexOptions.IgnoreCase)]
    private static partial Regex Id();
}
