namespace Client.App;

public enum ResourceSystemMode
{
    None = 0,

    /// <summary>Each server has content of its own.</summary>
    Remote = 1,

    /// <summary>All servers share theirs.</summary>
    ContentDeliveryNetwork = 2,
}

/// <summary>Which content the chosen server plays with, and where it is.</summary>
public sealed record ContentRuntimeConfig(
    ResourceSystemMode ResourceSystemMode, string ContentBaseUrl, string ContentDir, int ResourceVersion, int DefinitionsVersion, int LocaleVersion)
{
    public override string ToString() =>
        $"ContentBaseUrl: {ContentBaseUrl}, ContentDir: {ContentDir}, ResourceVersion: {ResourceVersion}, "
        + $"ResourceSystemMode: {ResourceSystemMode}, DefinitionsVersion: {DefinitionsVersion}, LocaleVersion: {LocaleVersion}";
}
