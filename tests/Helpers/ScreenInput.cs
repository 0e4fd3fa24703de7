using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;

namespace Helpers;

/// <summary>Simulates the input of players.</summary>
public static partial class ScreenInput
{
    /// <param name="caption">The text on the button.</param>
    public static void Click(GameHost host, string caption) => Click(host, SceneManager.FindComponents<Button>()
        // The text of a button within another button doesn't belong to the outer one.
        .Single(button => button.SceneObject.GetComponentsInChildren<Label>()
            .Find(label => label.SceneObject.GetComponentInParent<Button>() == button)?.Text == caption)
        .RectTransform);

    public static void Click(GameHost host, RectTransform target) => Click(host, FindPlace(target));

    /// <summary>Returns the current position of an object on the screen.</summary>
    public static Vector2 FindPlace(RectTransform target) =>
        target.SceneObject.GetComponentInParent<Canvas>()!.Camera!.WorldToScreen(new Vector2(target.Transform.Position.X, target.Transform.Position.Y));

    public static void Click(GameHost host, Vector2 position)
    {
        InputDevices.MoveMouse(position);
        InputDevices.Press(Key.MouseLeft);
        host.Step(0.02f);
        InputDevices.Release(Key.MouseLeft);
        host.Step(0.02f);
    }

    public static void Press(GameHost host, Key key)
    {
        InputDevices.Press(key);
        host.Step(0.02f);
        InputDevices.Release(key);
        host.Step(0.02f);
    }

    public static void Run(GameHost host, float seconds)
    {
        for (var time = 0f; time < seconds; time += 0.05f)
            host.Step(0.05f);
    }

    public static bool IsShown(string text) => SceneManager.FindComponents<Label>().Any(label => Read(label.Text) == Read(text));

    /// <summary>Replaces plural tags by what players read.</summary>
    public static string Read(string text) =>
        Plural().Replace(text, static plural => plural.Groups[plural.Groups[1].Value == "1" ? 2 : 3].Value);

    [GeneratedRegex(@"<plural=([^|>]*)\|([^|>]*)\|([^|>]*)>")]
    private static partial Regex Plural();
}
