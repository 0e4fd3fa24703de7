namespace Engine.Graphics;

/// <summary>Property values for a single renderer, in addition to those of its material.</summary>
public sealed class MaterialPropertyBlock : MaterialProperties;
