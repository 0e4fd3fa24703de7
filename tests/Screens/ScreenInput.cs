/*
 * Plays the part of a player: it sets the mouse or a key in InputDevices and then steps the host,
 * so that a frame sees the change. A click by caption needs exactly one button in all open scenes
 * whose own label matches. Its rectangle becomes a screen point through the camera of its canvas,
 * and every click ends in the overload that takes a point.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;

namespace Screens.Tests;

/// <summary>What players do with screens.</summary>
internal static partial class ScreenInput
{
    /// <param name="host">Shows the screen.</param>
    /// <param name="caption">What the button says.</param>
    public static void Click(GameHost host, string caption) => Click(host, SceneManager.Scenes.SelectMany(static scene => scene.Roots)
        .SelectMany(static root => root.SceneObject.GetComponentsInChildren<Button>())
        // What is written on a button in another one is the inner one's.
        .Single(button => button.SceneObject.GetComponentsInChildren<Label>().Find(label => label.SceneObject.GetComponentInParent<Button>() == button)?.Text == caption)
        .RectTransform);

    public static void Click(GameHost host, RectTransform target) => Click(host, FindPlace(target));

    /// <summary>Where the mouse finds it now.</summary>
    public static Vector2 FindPlace(RectTransform target) =>
        target.SceneObject.GetComponentInParent<Canvas>()!.Camera!.WorldToScreen(new Vector2(target.Transform.Position.X, target.Transform.Position.Y));

    /// <summary>
    /// Press and release are each followed by a step, so one frame sees the button down and the
    /// next sees it up.
    /// </summary>
    public static void Click(GameHost host, Vector2 place)
    {
        InputDevices.MoveMouse(place);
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
        // Steps are whole, so the time is rounded up: 0.12 seconds take three steps.
        for (var time = 0f; time < seconds; time += 0.05f)
            host.Step(0.05f);
    }

    public static bool IsShown(string text) => SceneManager.Scenes.SelectMany(static scene => scene.Roots)
        .SelectMany(static root => root.SceneObject.GetComponentsInChildren<Label>())
        .Any(label => Read(label.Text) == Read(text));

    /// <summary>What players read where a word depends on a number.</summary>
    public static string Read(string text) =>
        Plural().Replace(text, static plural => plural.Groups[plural.Groups[1].Value == "1" ? 2 : 3].Value);

    /// <summary>
    /// The groups are the number, the form for 1 and the form for the rest: with day and days, 1
    /// gives day and 3 gives days.
    /// </summary>
    [GeneratedRegex(@"<plural=([^|>]*)\|([^|>]*)\|([^|>]*)>")]
    private static partial Regex Plural();
}
