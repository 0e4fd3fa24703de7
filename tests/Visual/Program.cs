using Core.Logging;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Visual;

if (args is not [var name, .. var options] || !VisualScene.All.TryGetValue(name, out var scene))
{
    Console.Error.WriteLine($"Usage: dotnet run --project tests/Visual NAME [--picture FILE]\nNames: {string.Join(", ", VisualScene.All.Keys)}");
    return 2;
}

LogManager.Initialize(new ConsoleLog());
using var host = new GameHost(new HostOptions { Title = name });
var sources = Sources.Find();
if (options is ["--picture", var file])
{
    using var stage = Open();
    for (var i = 0; i < 20; i++)
        host.Step(0.05f);
    File.WriteAllBytes(file, stage.Canvas.Camera!.RenderToTexture(1280, 720).EncodePng());
    return 0;
}

// Whenever a view or a drawing is saved, the scene begins anew.
while (!GameWindow.IsClosing)
{
    VisualStage? stage = null;
    try
    {
        stage = Open();
    }
    catch (Exception error) when (sources is not null)
    {
        Console.Error.WriteLine($"{error.Message}\nSave it again when it is mended.");
    }
    host.Run(until: () => sources?.HaveChanged() == true);
    stage?.Dispose();
}
return 0;

VisualStage Open()
{
    var stage = new VisualStage(scene.Register, sources?.Read());
    try
    {
        var camera = stage.Canvas.Camera!;
        (camera.Clear, camera.BackgroundColor) = (CameraClear.Color, new Color(0.16f, 0.36f, 0.5f));
        scene.Open(stage);
        return stage;
    }
    catch
    {
        stage.Dispose();
        throw;
    }
}
