using Screens.Resources;

namespace Client.App;

/// <summary>The location and the versions of the content that the selected server uses.</summary>
public sealed record ContentRuntimeConfig(
    ResourceSystemMode ResourceSystemMode, string ContentBaseUrl, string ContentDir, int ResourceVersion, int DefinitionsVersion, int LocaleVersion)
{
    public override string ToString() =>
        $"ContentBaseUrl: {ContentBaseUrl}, ContentDir: {ContentDir}, ResourceVersion: {ResourceVersion}, "
        + $"ResourceSystemMode: {ResourceSystemMode}, DefinitionsVersion: {DefinitionsVersion}, LocaleVersion: {LocaleVersion}";
}
