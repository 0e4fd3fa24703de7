using System.Text;
using ContentBuilder.Assets;
using Screens.Resources;

namespace ContentBuilder.Settings;

/// <summary>Brings "settings.json" to the players.</summary>
internal sealed class SettingsSource : IAssetSource
{
    public IEnumerable<BundleDraft> Find(string contentFolder)
    {
        var file = Path.Combine(contentFolder, "settings.json");
        // Some editors begin a text with a mark that the game's reader doesn't know.
        if (File.Exists(file))
            yield return new BundleDraft("core/system/configs", [file], _ => [new AssetDraft(SettingsAssets.ResourceId, "settings", SettingsAssets.Kind, Encoding.UTF8.GetBytes(File.ReadAllText(file)))]);
    }
}
