namespace Screens.Resources;

/// <summary>Names the asset with the settings from the content, a JSON object for each kind.</summary>
public static class SettingsAssets
{
    public const string Kind = "settings";

    public const string ResourceId = "core_system_configs_configsholder";
}
