using System.Globalization;
using Core.Logging;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

public enum ShareResult
{
    Unknown = 0,
    Complete = 1,
    ErrorOutOfMemory = 2,
    ErrorCantReadTexture = 3,
    ErrorCantEncodeTextureToPng = 4,
    ErrorCantWriteTextureToDisc = 5,
    ErrorNativeTextureDataIsEmpty = 6,
    ErrorNullInput = 7,
}

/// <summary>Hands over what a player wants to show others.</summary>
public interface IShareSender
{
    ShareResult SendShareMessage(IShareMessageContainer? container);
}

/// <summary>
/// Desktops have no place where programs share things: the picture goes among the player's own, the text onto the clipboard, and he takes both
/// where he likes.
/// </summary>
/// <param name="picturesFolder">The player's own when none is given.</param>
public sealed class DesktopShareSender(IVellumAppAdapter appAdapter, ILogger log, string? picturesFolder = null) : IShareSender
{
    public ShareResult SendShareMessage(IShareMessageContainer? container)
    {
        if (container is null)
            return ShareResult.ErrorNullInput;
        if (container.GetTexture() is { } texture)
        {
            byte[] picture;
            try
            {
                picture = texture.EncodePng();
            }
            catch (Exception exception)
            {
                // The player is told what hasn't worked.
                log.Error("The picture can't be encoded", exception);
                return ShareResult.ErrorCantEncodeTextureToPng;
            }
            try
            {
                var path = Path.Combine(Directory.CreateDirectory(FindFolder()).FullName, GetName());
                File.WriteAllBytes(path, picture);
                log.Info("A picture to share lies among those of the player");
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Error("The picture can't be written", exception);
                return ShareResult.ErrorCantWriteTextureToDisc;
            }
        }
        appAdapter.SystemCopyBuffer = container.GetContent();
        return ShareResult.Complete;
    }

    private static string GetName() => string.Create(CultureInfo.InvariantCulture, $"Kroble Arena {DateTime.Now:yyyy-MM-dd HH-mm-ss-fff}.png");

    /// <summary>Made where there is none yet: nobody looks for pictures in the folder of a game.</summary>
    private string FindFolder() =>
        picturesFolder ?? (Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } own
            ? own
            : Path.Combine(UserFolder.Path, "pictures"));
}
