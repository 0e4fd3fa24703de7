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
    public void NoAssetThatTheGameRequestsIsMissing()
    {
        var design = ContentCompiler.Compile(ContentFolder.Original).Definitions;
        // Sounds aren't compiled, because music takes long. Only the ids of their banks are checked.
        var sounds = new SoundBanks().Find(ContentFolder.Original).Select(static bank => SoundBanks.GetId(bank.Url));
        var asked = Code.SelectMany(FindStrings).Select(static text => Id().Match(text)).Where(static id => id.Success)
            .Select(static id => id.Groups[1].Value.ToLowerInvariant()).ToHashSet();
        Assert.Contains("skeltas_effects_shield", asked);
        // The output is kept, so that the next run only compiles changes.
        var output = Path.Combine(AppContext.BaseDirectory, "assets");
        var report = AssetCompiler.CompileTo(
            ContentFolder.Original,
            output,
            [new PictureSource(design), new FigureSource(design.PlayerDef), new EffectBundleSource(), new SettingsSource()],
            [.. ImpliedIds.List(design).Union(asked).Except(sounds)]);
        Assert.Empty(report.Missing);

        // The loading screen of the first start can only show these pictures, because the rest is still being compiled.
        using var first = new InterfacePictures(output, InterfacePictures.LoadingScreen);
        Assert.All(["loading", "logo", "kroble", "loading_nappo"], static name => Assert.True(SpriteLibrary.Contains(name), name));
    }

    /// <summary>Players would see the key instead. Keys that the code composes aren't checked.</summary>
    [Fact]
    public void NoTextThatTheCodeUsesIsMissing()
    {
        string[] others = ["ARSENAL_SORTING_TYPE", "IK_GUN", "LC_ALL", "LC_MESSAGES", "REGEX_DEFAULT_MATCH_TIMEOUT"];
        var written = File.ReadAllText(Path.Combine(ContentFolder.Original, "texts", "en.json"));
        Assert.All(
            Code.SelectMany(FindStrings).Where(static text => TextKey().IsMatch(text)).Except(others),
            key => Assert.Contains(key, written, StringComparison.Ordinal));
    }

    /// <summary>Returns all string literals of an assembly.</summary>
    private static IEnumerable<string> FindStrings(Type member)
    {
        using var file = new PEReader(File.OpenRead(member.Assembly.Location));
        var metadata = file.GetMetadataReader();
        for (var text = metadata.GetNextHandle(default(UserStringHandle)); !text.IsNil; text = metadata.GetNextHandle(text))
            yield return metadata.GetUserString(text);
    }

    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+$")]
    private static partial Regex TextKey();

    // The tutorial matches request assets with a prefix of their own.
    [GeneratedRegex("^(?:tutorials_initialtutorial_)?((?:atlases|core|fxs|prefabs|skeltas|sounds|textures)_\\w*[a-z0-9])$", RegexOptions.IgnoreCase)]
    private static partial Regex Id();
}
