using Screens.Resources;

namespace Client.App;

/// <summary>Which content the chosen server plays with, and where it is.</summary>
public sealed record ContentRuntimeConfig(
    ResourceSystemMode ResourceSystemMode, string ContentBaseUrl, string ContentDir, int ResourceVersion, int DefinitionsVersion, int LocaleVersion)
{
    public override string ToString() =>
        $"ContentBaseUrl: {ContentBaseUrl}, ContentDir: {ContentDir}, ResourceVersion: {ResourceVersion}, "
        + $"ResourceSystemMode: {ResourceSystemMode}, DefinitionsVersion: {DefinitionsVersion}, LocaleVersion: {LocaleVersion}";
}
