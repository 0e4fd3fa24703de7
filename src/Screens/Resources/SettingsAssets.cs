namespace Screens.Resources;

/// <summary>The type and the resource id of the asset with the settings from <c>content/settings.json</c>.</summary>
public static class SettingsAssets
{
    public const string Kind = "settings";

    public const string ResourceId = "core_system_configs_configsholder";
}
