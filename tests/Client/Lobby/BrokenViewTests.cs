/*
 * Checks that one faulty panel doesn't keep the lobby from opening. The panel names are read from
 * the place lines of TitleScreen.view, and the theory runs once for each name. A run loads the
 * view texts from the shared dictionary into a new library, spoils one template, shows the title
 * screen, and expects one reported error and a visible PLAY.
 */
using Engine.Hosting;
using Engine.Views;
using Lobby.TitleScreen;
using Visual;
using Visual.Lobby;

namespace Client.Tests.Lobby;

public sealed class BrokenViewTests
{
    private static readonly Dictionary<string, string> Files = Directory
        .EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "views"), "*.view", SearchOption.AllDirectories)
        .ToDictionary(static path => path, File.ReadAllText);

    /// <summary>What the lobby has a place for.</summary>
    public static TheoryData<string> Panels =>
        new(from line in Files.Single(static file => Path.GetFileName(file.Key) == "TitleScreen.view").Value.Split('\n')
            where line.TrimStart().StartsWith("place ", StringComparison.Ordinal)
            select line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1].Split(':')[0]);

    [Theory]
    [MemberData(nameof(Panels))]
    public void TheLobbyOpensWithoutWhatIsBroken(string panel)
    {
        var told = new List<ViewException>();
        var views = new ViewLibrary { OnBroken = told.Add };
        // The text in Files stays as it was read: for panel X, "template X " becomes "template X
        // Txt=1 " only in the copy given to this library.
        foreach (var (path, text) in Files)
            views.Add(Path.GetFileName(path), text.Replace($"template {panel} ", $"template {panel} Txt=1 ", StringComparison.Ordinal));
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new TitleScreenScene();
        using var stage = new VisualStage(lobby.Register, views);
        stage.Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(host, 0.5f);
        Assert.Single(told);
        Assert.True(ScreenInput.IsShown("PLAY"));
    }
}
