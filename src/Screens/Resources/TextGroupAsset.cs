namespace Core.Client.Vellum;

/// <summary>Texts that are loaded together.</summary>
public sealed class TextGroupAsset(IReadOnlyList<string> textAssets)
{
    public IReadOnlyList<string> TextAssets { get; } = textAssets;
}
