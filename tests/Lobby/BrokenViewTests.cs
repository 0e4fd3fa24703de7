/*
 * Checks that the lobby still opens when one of its views is broken. The view texts are read once,
 * CreateBrokenViews inserts a faulty Txt=1 into a chosen template or view, and a VisualStage is
 * built on the resulting library. The tests then step a GameHost without a window and take a
 * visible PLAY button as the sign that the rest of the lobby came up.
 */
using Autofac;
using Core.Coroutines;
using Engine.Hosting;
using Engine.Views;
using Lobby.App;
using Lobby.TitleScreen;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class BrokenViewTests
{
    /// <summary>
    /// Full paths are the keys, so that equal file names in different folders can't clash here.
    /// </summary>
    private static readonly Dictionary<string, string> Files = Directory
        .EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "views"), "*.view", SearchOption.AllDirectories)
        .ToDictionary(static path => path, File.ReadAllText);

    /// <summary>The panels of the title screen.</summary>
    public static TheoryData<string> Panels =>
        new(from line in Files.Single(static file => Path.GetFileName(file.Key) == "TitleScreen.view").Value.Split('\n')
            where line.TrimStart().StartsWith("place ", StringComparison.Ordinal)
            select line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1].Split(':')[0]);

    /// <summary>
    /// A line such as "place Shop:Left" in the title screen gives one run with "Shop".
    /// </summary>
    [Theory]
    [MemberData(nameof(Panels))]
    public void LobbyOpensWithoutABrokenPanel(string panel)
    {
        var exceptions = new List<ViewException>();
        // The space at the end keeps "template Shop " from also matching a template called
        // ShopItem.
        var views = CreateBrokenViews($"template {panel} ", exceptions);
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new TitleScreenScene();
        using var stage = new VisualStage(lobby.Register, views);
        stage.Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(host, 0.5f);
        // This also fails if the panel has no template, since nothing would have been replaced
        // then.
        Assert.Single(exceptions);
        Assert.True(ScreenInput.IsShown("PLAY"));
    }

    [Fact]
    public void BrokenPopupsAreSkipped()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        // Today's reward hasn't been taken, so its popup is due.
        var lobby = new DailyRewardScene();
        // Set by the build callback below, so it can't be used before the stage exists.
        IComponentContext services = null!;
        using var stage = new VisualStage(
            builder =>
            {
                lobby.Register(builder);
                builder.RegisterBuildCallback(container => services = container);
            },
            CreateBrokenViews("view DailyReward ", []));
        var popups = services.Resolve<IViewTriggerSystem>();
        popups.Initialize();
        services.Resolve<ICoroutineManager>().RunCoroutine(Open());
        ScreenInput.Run(host, 1f);
        Assert.True(ScreenInput.IsShown("PLAY"));

        // The update starts only after the preparation has finished.
        IEnumerator<YieldData> Open()
        {
            yield return YieldData.Join(popups.PrepareAsync());
            yield return YieldData.Join(popups.UpdateAsync());
        }
    }

    private static ViewLibrary CreateBrokenViews(string start, List<ViewException> exceptions)
    {
        var views = new ViewLibrary { OnBroken = exceptions.Add };
        foreach (var (path, text) in Files)
            views.Add(Path.GetFileName(path), text.Replace(start, $"{start}Txt=1 ", StringComparison.Ordinal));
        return views;
    }
}
