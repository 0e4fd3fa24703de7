using Client.Platform;

namespace Visual;

/// <summary>Keeps what players of scenes share.</summary>
/// <param name="pictureFile">Where its picture goes, if anywhere.</param>
public sealed class KeptShares(string? pictureFile) : IShareSender
{
    /// <summary>The last text.</summary>
    public string? Text { get; private set; }

    public ShareResult SendShareMessage(IShareMessageContainer? container)
    {
        if (container?.GetTexture() is { } photo && pictureFile?.EndsWith(".png", StringComparison.Ordinal) == true)
            File.WriteAllBytes(pictureFile, photo.EncodePng());
        Text = container?.GetContent();
        return ShareResult.Complete;
    }
}
