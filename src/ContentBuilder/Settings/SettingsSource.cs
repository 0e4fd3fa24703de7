using ContentBuilder.Assets;
using Screens.Resources;

namespace ContentBuilder.Settings;

/// <summary>Brings "settings.json" to the players.</summary>
internal sealed class SettingsSource : IAssetSource
{
    public IEnumerable<BundleDraft> Find(string contentFolder)
    {
        var file = Path.Combine(contentFolder, "settings.json");
        if (File.Exists(file))
            yield return new BundleDraft("core/system/configs", [file], _ => [new AssetDraft(SettingsAssets.ResourceId, "settings", SettingsAssets.Kind, File.ReadAllBytes(file))]);
    }
}
