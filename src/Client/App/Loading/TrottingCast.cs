using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.App;

/// <summary>Animates the characters on the loading screen. Each child is named after its sprite.</summary>
public sealed class TrottingCast : Component
{
    private const float StepsPerSecond = 2.6f;
    private const float Lean = 3f;

    // The offset between neighbours, as a share of a step, so that they don't move in sync.
    private const float Lag = 0.37f;

    // As a share of the picture's height.
    private const float StepHeight = 0.014f;

    private Vector2[] _places = [];

    // Not set in the view file, because the first start shows this screen while the sprites are still being created.
    protected override void Start()
    {
        foreach (var part in Transform.Children)
            part.SceneObject.GetComponent<Image>()!.Sprite = SpriteLibrary.Find(part.SceneObject.Name);
        _places = [.. Transform.Children.Select(static part => part.Rect!.AnchoredPosition)];
    }

    protected override void Update()
    {
        // Scales with the background, which covers windows of any shape.
        var (own, window) = (Transform.Rect!.Size, Transform.Parent!.Rect!.Size);
        Transform.LocalScale = new Vector3(Math.Max(window.X / own.X, window.Y / own.Y));
        for (var i = 0; i < _places.Length; i++)
        {
            var step = MathF.Sin((Time.UnscaledNow * StepsPerSecond + i * Lag) * MathF.PI);
            var part = Transform.Children[i];
            part.Rect!.AnchoredPosition = _places[i] + new Vector2(0f, MathF.Abs(step) * StepHeight * own.Y);
            part.LocalAngle = step * Lean;
        }
    }
}
