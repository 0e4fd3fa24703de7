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
using var stage = new VisualStage(scene.Register);
var camera = stage.Canvas.Camera!;
(camera.Clear, camera.BackgroundColor) = (CameraClear.Color, new Color(0.16f, 0.36f, 0.5f));
scene.Open(stage);
if (options is not ["--picture", var file])
{
    host.Run();
    return 0;
}

for (var i = 0; i < 10; i++)
    host.Step(0.05f);
File.WriteAllBytes(file, camera.RenderToTexture(1280, 720).EncodePng());
return 0;
