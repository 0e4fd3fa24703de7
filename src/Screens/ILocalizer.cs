namespace Core.Client.UI;

public interface ILocalizer
{
    /// <summary>Returns the text of a key in the player's language, or the argument itself if it isn't a key.</summary>
    string Localize(string? key);
}
