using System.Text;
using ContentBuilder.Assets;
using Screens.Resources;

namespace ContentBuilder.Settings;

/// <summary>Creates the bundle with "settings.json".</summary>
internal sealed class SettingsSource : IAssetSource
{
    public IEnumerable<BundleDraft> Find(string contentFolder)
    {
        var file = Path.Combine(contentFolder, "settings.json");
        // Read as text to remove the byte order mark of some editors, which the game can't handle.
        if (File.Exists(file))
        {
            yield return new BundleDraft("core/system/configs", [file], _ =>
            [
                new AssetDraft(SettingsAssets.ResourceId, "settings", SettingsAssets.Kind, Encoding.UTF8.GetBytes(File.ReadAllText(file))),
            ]);
        }
    }
}
