using Raylib_cs;

namespace Client.Platform;

/// <summary>Gives access to the clipboard and to links that open the game.</summary>
public interface IVellumAppAdapter
{
    /// <summary>Raised for links that are opened while the game runs. On desktops, only <see cref="DebugDeepLinkInject"/> raises it.</summary>
    event Action<string>? DeepLinkActivated;

    /// <summary>The link that has started the game.</summary>
    string? LaunchLink { get; set; }

    string SystemCopyBuffer { get; set; }

    /// <summary>Raises <see cref="DeepLinkActivated"/> as if the system had opened the link.</summary>
    void DebugDeepLinkInject(string url);
}

public sealed class VellumAppAdapter : IVellumAppAdapter
{
    public event Action<string>? DeepLinkActivated;

    public string? LaunchLink { get; set; }

    public string SystemCopyBuffer
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public void DebugDeepLinkInject(string url) => DeepLinkActivated?.Invoke(url);
}
