namespace Engine.Graphics;

/// <summary>The appearance of a line. More vertices make its ends and corners rounder; without any, ends are flat and corners pointed.</summary>
public readonly record struct Stroke(
    float StartWidth,
    float EndWidth,
    Color StartColor,
    Color EndColor,
    bool IsLoop = false,
    int CapVertices = 0,
    int CornerVertices = 0);
