namespace Engine.Rendering;

/// <summary>What a camera removes before it draws.</summary>
public enum CameraClear
{
    /// <summary>Everything, and fills with its background colour.</summary>
    Color,

    /// <summary>Only masks: it draws over what is there.</summary>
    DepthOnly,
    Nothing,
}
