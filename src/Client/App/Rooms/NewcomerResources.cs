namespace Client.App;

/// <summary>The first matches may look their own way: what they ask for has names of its own.</summary>
public static class NewcomerResources
{
    private const string OwnPrefix = "tutorials_initialtutorial_";
    private const string CommonPrefix = "core_";

    public static string Convert(string id)
    {
        ArgumentNullException.ThrowIfNull(id);
        return id.StartsWith(CommonPrefix, StringComparison.OrdinalIgnoreCase) || id.StartsWith(OwnPrefix, StringComparison.OrdinalIgnoreCase) ? id : OwnPrefix + id;
    }
}
