using System.Text;
using ContentBuilder.Assets;
using Core.Client.Vellum;
using Core.Client.Vellum.SoundSystem;

namespace ContentBuilder.Sounds;

/// <summary>Makes a bundle of each bank in "content/sounds", and one of the map that says which event plays what.</summary>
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
            yield return new BundleDraft(url, [.. BankText.FindFiles(folder, bank), .. folder.CommonFiles], workshop =>
                [Pack(url, [new TextAsset(url, BankText.Read(folder, bank).Compile(workshop))])]);
        }
        var map = folder.GetPath(SoundFolder.Map);
        if (!File.Exists(map))
            yield break;
        yield return new BundleDraft(MapUrl, [map], _ => [new AssetDraft(GetId(MapUrl), "map", SoundAssets.Map, ReadMap(map))]);
        // Whoever asks for a bank that nobody has written gets one without sounds.
        yield return new BundleDraft(MissingUrl, [map], _ => [Pack(MissingUrl, [])]);
    }

    internal static string GetId(string url) => url.Replace('/', '_');

    /// <summary>As the game will read it: with a broken row it would be silent.</summary>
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

    /// <summary>The banks of the core have a place of their own among the bundles: core/common/menu is core/common/sounds/menu.</summary>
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
