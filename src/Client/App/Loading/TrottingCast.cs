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

    private Vector2[] _startPositions = [];

    // Not set in the view file, because the first start shows this screen while the sprites are still being created.
    protected override void Start()
    {
        foreach (var character in Transform.Children)
            character.SceneObject.GetComponent<Image>()!.Sprite = SpriteLibrary.Find(character.SceneObject.Name);
        _startPositions = [.. Transform.Children.Select(static character => character.Rect!.AnchoredPosition)];
    }

    protected override void Update()
    {
        // Scales with the background, which covers windows of any shape.
        var (castSize, windowSize) = (Transform.Rect!.Size, Transform.Parent!.Rect!.Size);
        Transform.LocalScale = new Vector3(Math.Max(windowSize.X / castSize.X, windowSize.Y / castSize.Y));
        for (var i = 0; i < _startPositions.Length; i++)
        {
            var step = MathF.Sin((Time.UnscaledNow * StepsPerSecond + i * Lag) * MathF.PI);
            var character = Transform.Children[i];
            character.Rect!.AnchoredPosition = _startPositions[i] + new Vector2(0f, MathF.Abs(step) * StepHeight * castSize.Y);
            character.LocalAngle = step * Lean;
        }
    }
}
