using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.App;

/// <summary>The characters that trot over the loading picture: the parts below it, each named after its drawing.</summary>
public sealed class TrottingCast : Component
{
    private const float StepsPerSecond = 2.6f;
    private const float Lean = 3f;

    // Of a step, so that nobody keeps step with the one before him.
    private const float Lag = 0.37f;

    // As a share of the picture's height.
    private const float StepHeight = 0.014f;

    private Vector2[] _places = [];

    // Not in the view file: the first start shows this screen before any drawing is there.
    protected override void Start()
    {
        foreach (var part in Transform.Children)
            part.SceneObject.GetComponent<Image>()!.Sprite = SpriteLibrary.Find(part.SceneObject.Name);
        _places = [.. Transform.Children.Select(static part => part.Rect!.AnchoredPosition)];
    }

    protected override void Update()
    {
        // The picture behind them covers the window, whatever its shape.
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
