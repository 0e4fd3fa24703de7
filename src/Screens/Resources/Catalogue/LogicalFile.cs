namespace Screens.Resources;

/// <summary>Maps a resource id to an asset in a bundle.</summary>
/// <param name="ResourceId">The unique id, in lower case.</param>
/// <param name="AssetName">The name of the asset in the bundle.</param>
/// <param name="FileId">The id of the bundle.</param>
public sealed record LogicalFile(string ResourceId, string AssetName, long FileId);
