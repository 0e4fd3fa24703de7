namespace Screens.Resources;

/// <summary>Where an asset lies that the game asks for.</summary>
/// <param name="ResourceId">Lower case, and unique.</param>
/// <param name="AssetName">Its name in the bundle.</param>
/// <param name="FileId">The bundle.</param>
public sealed record LogicalFile(string ResourceId, string AssetName, long FileId);
