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

/// <summary>Shares messages with other programs.</summary>
public interface IShareSender
{
    ShareResult SendShareMessage(IShareMessageContainer? container);
}

/// <summary>
/// Saves the picture in the player's pictures folder and copies the text to the clipboard, because desktops have no common way to share between
/// programs.
/// </summary>
/// <param name="picturesFolder">The folder for pictures. The default is the player's own.</param>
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
                log.Error("The picture can't be encoded", exception);
                return ShareResult.ErrorCantEncodeTextureToPng;
            }
            try
            {
                var path = Path.Combine(Directory.CreateDirectory(FindFolder()).FullName, GetName());
                File.WriteAllBytes(path, picture);
                log.Info("Saved the picture to share in the player's pictures folder");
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

    /// <summary>Returns the system's folder for pictures, even if it doesn't exist yet: nobody would look for them in the game's folder.</summary>
    private string FindFolder() =>
        picturesFolder
        ?? (Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } systemFolder
            ? systemFolder
            : Path.Combine(UserFolder.Path, "pictures"));
}
