namespace Engine.Hosting;

public sealed record HostOptions
{
    public string Title { get; init; } = "";

    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    public WindowKind Window { get; init; }
}

public enum WindowKind
{
    Visible,

    /// <summary>Draws where nobody sees it, and leaves keys and mouse to the test that runs it.</summary>
    Hidden,

    /// <summary>Runs without any window: everything but the picture.</summary>
    None,
}
