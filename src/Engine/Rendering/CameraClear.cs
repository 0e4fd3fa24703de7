namespace Engine.Rendering;

/// <summary>What a camera clears before it draws.</summary>
public enum CameraClear
{
    /// <summary>The whole picture, which is filled with the background colour.</summary>
    Color,

    /// <summary>Only masks. The camera draws on top of the existing picture.</summary>
    DepthOnly,
    Nothing,
}
