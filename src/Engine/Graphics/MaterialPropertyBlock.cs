namespace Engine.Graphics;

/// <summary>Values that one renderer sets on top of its material.</summary>
public sealed class MaterialPropertyBlock : MaterialProperties;
