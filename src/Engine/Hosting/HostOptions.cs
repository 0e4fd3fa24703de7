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

    /// <summary>Draws into a hidden window. Keys and mouse are simulated by tests.</summary>
    Hidden,

    /// <summary>Runs without a window and without drawing.</summary>
    None,
}
