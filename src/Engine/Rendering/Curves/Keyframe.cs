namespace Engine.Rendering;

/// <summary>A point of a curve, with the slopes before and after it.</summary>
public readonly record struct Keyframe(float Time, float Value, float InTangent = 0f, float OutTangent = 0f);
