using Raylib_cs;

namespace Client.Platform;

/// <summary>What the program shares with others on this machine.</summary>
public interface IVellumAppAdapter
{
    /// <summary>A link that was opened outside leads into the game.</summary>
    event Action<string>? DeepLinkActivated;

    /// <summary>The link that has started the game.</summary>
    string? LaunchLink { get; set; }

    string SystemCopyBuffer { get; set; }

    /// <summary>As if the system had opened the link.</summary>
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
