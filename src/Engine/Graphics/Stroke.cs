namespace Engine.Graphics;

/// <summary>How a line looks. The numbers of vertices say how round its ends and corners are; without any they are flat.</summary>
public readonly record struct Stroke(
    float StartWidth,
    float EndWidth,
    Color StartColor,
    Color EndColor,
    bool IsLoop = false,
    int CapVertices = 0,
    int CornerVertices = 0);
