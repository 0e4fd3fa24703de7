using Client.Platform;

namespace Visual;

/// <summary>Keeps what the player shares in a scene.</summary>
/// <param name="pictureFile">The file for the shared picture, if it is to be saved.</param>
public sealed class KeptShares(string? pictureFile) : IShareSender
{
    /// <summary>The last shared text.</summary>
    public string? Text { get; private set; }

    public ShareResult SendShareMessage(IShareMessageContainer? container)
    {
        if (container?.GetTexture() is { } photo && pictureFile?.EndsWith(".png", StringComparison.Ordinal) == true)
            File.WriteAllBytes(pictureFile, photo.EncodePng());
        Text = container?.GetContent();
        return ShareResult.Complete;
    }
}
