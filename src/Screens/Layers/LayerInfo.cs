namespace Core.Client.UI.Layers;

/// <summary>Where a screen stands among the others.</summary>
/// <param name="Code">Names the layer. One that begins with "stack" keeps what it showed before.</param>
/// <param name="Order">The higher, the more on top.</param>
/// <param name="IgnoreLayersLogic">The layer takes no part in focus and in going back.</param>
public sealed record LayerInfo(string Code, int Order, bool IgnoreLayersLogic);
