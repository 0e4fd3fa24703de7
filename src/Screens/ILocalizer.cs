namespace Core.Client.UI;

public interface ILocalizer
{
    /// <summary>The text of a key in the player's language; what is no key is returned as it is.</summary>
    string Localize(string? key);
}
