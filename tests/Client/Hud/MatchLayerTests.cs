/*
 * Builds the layers of a canvas from a list of names and checks what BattleLayersInstaller logs
 * and returns when a name is missing or occurs twice. Each case starts from the complete list,
 * applies its changes, adds one child per name and only then runs the installer.
 */
using Client.Hud;
using Engine.Hosting;
using Engine.Ui;

namespace Client.Tests.Hud;

public sealed class MatchLayerTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    /// <summary>Errors are logged when the first match is loaded, not only in a match that needs the layer.</summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("-Hatred", 1)]
    [InlineData("-Hatred Main", 1)]
    [InlineData("Main", 2)]
    public void MissingAndDuplicateLayersAreLogged(string changes, int errors)
    {
        // The canvas needs the running host, which xUnit creates anew for each case along with the
        // test class.
        var canvas = Canvas.Create("Game");
        var names = Enum.GetNames<BattleLayers>().Skip(1).Append("Stack").ToList();
        foreach (var change in changes.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (change[0] == '-')
                names.Remove(change[1..]);
            else
                names.Add(change);
        }
        foreach (var name in names)
            canvas.SceneObject.AddChild(name);
        var log = new TestLog();
        var layers = new BattleLayersInstaller(canvas, log);
        Assert.Equal(errors, log.Take().Length);
        // Of two children called "Main", the later one must be returned, hence Last.
        Assert.Equal(canvas.Transform.Children.Last(static layer => layer.SceneObject.Name == "Main"), layers.GetRootForLayer(BattleLayers.Main));
        Assert.Equal(names.Contains("Hatred"), layers.GetRootForLayer(BattleLayers.Hatred) is not null);
    }

    public void Dispose() => _host.Dispose();
}
