/*
 * Collects the text and picture of a message step by step and hands them to a sender. CreateNew
 * returns an empty container; each adding call changes that same container and returns it, so
 * calls can be chained until Share passes it on.
 */
using System.Text;
using Engine.Graphics;

namespace Client.Platform;

/// <summary>A message that the player shares: a text and optionally a picture.</summary>
/// <example><code>
/// IShareMessageContainerExtensions.CreateNew().SetTexture(photo).AddText("Play with me:").Space().AddLink(address).Share(sender);
/// </code></example>
public interface IShareMessageContainer
{
    /// <param name="texture">The picture. The caller still has to dispose it.</param>
    IShareMessageContainer SetTexture(Texture2D? texture);

    IShareMessageContainer AddText(string text);

    IShareMessageContainer AddLink(string url);

    string GetContent();

    Texture2D? GetTexture();
}

public static class IShareMessageContainerExtensions
{
    public static IShareMessageContainer CreateNew() => new NativeShareMessageContainer();

    public static IShareMessageContainer Space(this IShareMessageContainer container) => container.AddText(" ");

    public static IShareMessageContainer NewLine(this IShareMessageContainer container) => container.AddText("\n");

    public static ShareResult Share(this IShareMessageContainer container, IShareSender sender) => sender.SendShareMessage(container);

    private sealed class NativeShareMessageContainer : IShareMessageContainer
    {
        private readonly StringBuilder _text = new();
        private Texture2D? _texture;

        public IShareMessageContainer SetTexture(Texture2D? texture)
        {
            // Keeps only the reference, so the picture must not be disposed before the message is
            // sent. A later call replaces it, and null removes it.
            _texture = texture;
            return this;
        }

        public IShareMessageContainer AddText(string text)
        {
            // Nothing is put between the parts: "Play:" followed by a link needs a call of Space
            // in between.
            _text.Append(text);
            return this;
        }

        /// <summary>
        /// Links become plain text, so a sender can't tell them apart in GetContent.
        /// </summary>
        public IShareMessageContainer AddLink(string url) => AddText(url);

        public string GetContent() => _text.ToString();

        public Texture2D? GetTexture() => _texture;
    }
}
