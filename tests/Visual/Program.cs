/*
 * Runs one of four match tools, or a single scene, depending on the first argument. The forms
 * Match, Motion, Mix and States do their work and return at once; all other arguments are read as
 * a scene name, at most one detail and the options at the end. Both ways of showing a scene go
 * through Open, which builds a stage and picks the camera. With a file, the scene is advanced for
 * its PictureTime and saved as a PNG. Without one, it runs in the window and is built anew after
 * each change of the sources.
 */
using Core.Logging;
using Engine.Hosting;
using Engine.Rendering;
using Visual;
using Visual.Matches;

if (args is ["Match", var mode, var folder, .. var more])
{
    LogManager.Initialize(new ConsoleLog());
    string[] usual = ["0", "30", "1", "flurry", "0.5"];
    // Given words replace the defaults from the left: "10" and "20" give 10, 20, 1, flurry, 0.5.
    // At most five words fit.
    string[] asked = [.. more, .. usual[more.Length..]];
    MatchPictures.Take(mode, folder, asked[0], asked[1], asked[2], asked[3], asked[4]);
    return 0;
}
if (args is ["Motion", var movingMode, var table, var seconds, .. var line])
{
    LogManager.Initialize(new ConsoleLog());
    MotionLog.Write(movingMode, table, seconds, line.ElementAtOrDefault(0) ?? "0", line.ElementAtOrDefault(1) ?? "0");
    return 0;
}
if (args is ["Mix", var heardMode, var sound, .. var heard])
{
    LogManager.Initialize(new ConsoleLog());
    foreach (var mixLine in MatchMix.Write(heardMode, sound, heard.FirstOrDefault() ?? "flurry"))
        Console.WriteLine(mixLine);
    return 0;
}
if (args is ["States", var states, .. var state])
{
    LogManager.Initialize(new ConsoleLog());
    StatePictures.Take(states, state.FirstOrDefault());
    return 0;
}
// Options are taken off the end, the picture first, so "--language" has to stand before
// "--picture". In the other order the words of the picture are left over as details, and the usage
// is printed.
var file = args is [.., "--picture", var path] ? path : null;
var words = file is null ? args : args[..^2];
if (words is [.., "--language", var language])
{
    WrittenTexts.Language = language;
    words = words[..^2];
}
if (words is not [var name, .. var details] || details.Length > 1 || !VisualScene.All.TryGetValue(name, out var scene))
{
    Console.Error.WriteLine(
        $"""
        Usage: dotnet run --project tests/Visual SCENE [DETAIL] [--language German] [--picture FILE]
                 opens a scene, or saves a screenshot of it; DETAIL is what it shows, such as the name of a character
               dotnet run --project tests/Visual {MatchPictures.Usage}
                 saves screenshots of a match with bots, from second FROM to second TO, every EVERY seconds
               dotnet run --project tests/Visual {StatePictures.Usage}
                 saves screenshots of status effects, toys, objects on the ground, or all attacks of a character
               dotnet run --project tests/Visual {MotionLog.Usage}
                 saves the drawn and the real position of everything that moves, frame by frame, as a CSV file
               dotnet run --project tests/Visual {MatchMix.Usage}
                 saves the sound of a whole match and prints measurements
        Scenes: {string.Join(", ", VisualScene.All.Keys)}
        """);
    return 2;
}

LogManager.Initialize(new ConsoleLog());
using var host = new GameHost(new HostOptions { Title = name });
var sources = Sources.Find();
// Scenes read the detail while they register and open, so it has to be set before Open.
scene.Detail = details.FirstOrDefault();
if (file is not null)
{
    var (stage, camera) = Open();
    for (var time = 0f; time < scene.PictureTime; time += 0.05f)
        host.Step(0.05f);
    File.WriteAllBytes(file, camera.RenderToTexture(scene.PictureSize.Width, scene.PictureSize.Height).EncodePng());
    stage.Dispose();
    return 0;
}

// Restart the scene whenever a view or a drawing is saved.
while (!GameWindow.IsClosing)
{
    // Stays null if Open fails, so that the loop can still wait for the next change.
    VisualStage? stage = null;
    try
    {
        (stage, _) = Open();
    }
    catch (Exception error) when (sources is not null)
    {
        Console.Error.WriteLine($"{error.Message}\nThe scene reloads when the file is saved again.");
    }
    // Read notes its time before it loads the views, so a broken view isn't tried again until a
    // file is saved.
    host.Run(until: () => sources?.HaveChanged() == true);
    stage?.Dispose();
}
return 0;

(VisualStage Stage, Camera Camera) Open()
{
    var stage = new VisualStage(scene.Register, sources?.Read(), new WrittenTexts());
    try
    {
        scene.Open(stage);
        var camera = stage.Canvas.Camera!;
        if (scene.World is { } world)
        {
            world.AddToStack(camera);
            camera = world;
        }
        (camera.Clear, camera.BackgroundColor) = (CameraClear.Color, scene.Background);
        return (stage, camera);
    }
    catch
    {
        // The caller never receives the stage when opening fails, so nobody else could dispose it.
        stage.Dispose();
        throw;
    }
}

// The web server, which scenes of matches refer to, would otherwise make this class public.
internal partial class Program;
