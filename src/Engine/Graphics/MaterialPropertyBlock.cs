namespace Engine.Graphics;

/// <summary>Property values for a single renderer. They replace those of its material, except for "_Color": both colours are multiplied.</summary>
public sealed class MaterialPropertyBlock : MaterialProperties;
