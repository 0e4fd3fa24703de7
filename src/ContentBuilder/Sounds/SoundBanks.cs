using System.Text;
using ContentBuilder.Assets;
using Core.Client.Vellum;
using Core.Client.Vellum.SoundSystem;

namespace ContentBuilder.Sounds;

/// <summary>Compiles each bank in "content/sounds" into a bundle, and the map that assigns sounds to game events into another one.</summary>
internal sealed class SoundBanks : IAssetSource
{
    private const string MapUrl = "core/system/sounds/aureleventmapperconfig";
    private const string MissingUrl = "core/missing/sounds";

    public IEnumerable<BundleDraft> Find(string contentFolder)
    {
        var folder = new SoundFolder(contentFolder);
        foreach (var bank in folder.FindBanks())
        {
            var url = GetUrl(bank);
            yield return new BundleDraft(url, [.. BankText.FindFiles(folder, bank), .. folder.CommonFiles], cache =>
                [Pack(url, [new TextAsset(url, BankText.Read(folder, bank).Compile(cache))])]);
        }
        var map = folder.GetPath(SoundFolder.Map);
        if (!File.Exists(map))
            yield break;
        yield return new BundleDraft(MapUrl, [map], _ => [new AssetDraft(GetId(MapUrl), "map", SoundAssets.Map, ReadMap(map))]);
        // Missing banks are replaced by one without sounds.
        yield return new BundleDraft(MissingUrl, [map], _ => [Pack(MissingUrl, [])]);
    }

    internal static string GetId(string url) => url.Replace('/', '_');

    /// <summary>Checks the map with the game's own reader, because the game would be silent with a mistake in it.</summary>
    private static byte[] ReadMap(string path)
    {
        var text = File.ReadAllText(path);
        try
        {
            AURELSoundEventMapperConfig.Read(text, Path.GetFileName(path));
        }
        catch (FormatException exception)
        {
            throw new ContentException(exception.Message, exception);
        }
        return Encoding.UTF8.GetBytes(text);
    }

    /// <summary>
    /// Returns the URL of a bank's bundle. Those of the core have an extra folder: core/common/menu becomes core/common/sounds/menu.
    /// </summary>
    private static string GetUrl(string bank)
    {
        if (!bank.StartsWith("core/", StringComparison.Ordinal))
            return $"sounds/{bank}";
        var slash = bank.LastIndexOf('/');
        return $"{bank[..slash]}/sounds{bank[slash..]}";
    }

    private static AssetDraft Pack(string url, IReadOnlyList<TextAsset> files) =>
        new(GetId(url), "bank", SoundAssets.Bank, new TextGroupAsset(url, files).Write()) { IsPacked = true };
}
