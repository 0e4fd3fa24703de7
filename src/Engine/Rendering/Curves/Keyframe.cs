namespace Engine.Rendering;

/// <summary>A point of a curve with the slopes by which it is reached and left.</summary>
public readonly record struct Keyframe(float Time, float Value, float InTangent = 0f, float OutTangent = 0f);
