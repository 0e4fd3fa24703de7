/*
 * Drives a label component by hand in a windowless host and reads back the texts of its WorldText
 * children. Draw makes one debug call and Clean ends a frame, so the order of the two decides
 * which labels remain.
 */
using Engine;
using Engine.Hosting;
using Engine.Rendering;
using Game.Client.DevTools;
using Game.Common.Base;

namespace Client.Tests.DevTools;

public class TextVisualizerTests
{
    [Fact]
    public void LabelsAreOnlyShownNearThePlayerAndWhileTheyAreDrawn()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var texts = new SceneObject("Texts").AddComponent<TextVisualizer>();
        Draw(1, 3f, "near");
        // The limit lies between 3 and 3.2, since the first label appears and this one doesn't.
        Draw(2, 3.2f, "far");
        Assert.Equal("near", Shown());

        // Labels that aren't drawn any more stay for one frame.
        texts.Clean();
        Draw(2, 1f, "came");
        Assert.Equal("near came", Shown());
        // "near" wasn't drawn after the previous Clean, so this one removes it.
        texts.Clean();
        Assert.Equal("came", Shown());
        // A known label that moves out of range disappears at once, without waiting for Clean.
        Draw(2, 4f, "left");
        Assert.Equal("", Shown());
        texts.SceneObject.DestroyNow();

        void Draw(long id, float x, string text) => texts.ProcessDebugText(id, new Vector2(x, 0f), text, Engine.Graphics.Color.White);

        string Shown() => string.Join(' ', texts.SceneObject.GetComponentsInChildren<WorldText>().Select(static label => label.Text));
    }
}
