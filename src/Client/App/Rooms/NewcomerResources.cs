namespace Client.App;

/// <summary>Maps resource ids to those of the tutorial, so that the first matches can look different.</summary>
public static class NewcomerResources
{
    private const string OwnPrefix = "tutorials_initialtutorial_";
    private const string CommonPrefix = "core_";

    public static string Convert(string id)
    {
        ArgumentNullException.ThrowIfNull(id);
        return id.StartsWith(CommonPrefix, StringComparison.OrdinalIgnoreCase) || id.StartsWith(OwnPrefix, StringComparison.OrdinalIgnoreCase)
            ? id
            : OwnPrefix + id;
    }
}
