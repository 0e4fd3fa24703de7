/*
 * Lays out the effects of the battle bundle in three columns, ordered by name. Open filters the
 * assets, writes a caption for each effect and calls Show once per step, which freezes a new
 * skeleton at that point of the effect.
 */
using System.Numerics;
using ContentBuilder.Effects;
using Engine.Assets;
using Engine.Effects;
using Engine.Skeletons;
using Visual.Figures;

namespace Visual.Pictures;

/// <summary>Shows the effects of matches, each as a row of pictures from its start to its end. The detail is the beginning of their names.</summary>
public sealed class EffectsScene : FigureScene
{
    private const int Columns = 3;
    private const int Steps = 7;
    private const float Cell = 1.4f;
    private const float Row = Cell * (Steps + 0.5f);

    public override void Open(VisualStage stage)
    {
        var bundle = DrawnBundles.Open("fxs/prefabs/battle", static _ => new EffectBundleSource());
        var number = 0;
        foreach (var name in bundle.AssetNames.Where(name => Detail is null || name.StartsWith(Detail, StringComparison.Ordinal)).Order(StringComparer.Ordinal))
        {
            // Skipped assets do not raise the number, so they leave no gap in the grid.
            if (bundle.Load(name) is not ITemplateAsset asset || asset.Template.GetComponent<Effect>() is not { Model: { } model } effect)
                continue;
            var corner = new Vector2(number % Columns * Row, -(number / Columns) * Cell);
            Write($"{name} {effect.Duration:0.##} s{(effect.IsLasting ? " and on" : "")}", corner + new Vector2(Cell, -0.1f));
            for (var step = 0; step < Steps; step++)
                Show(model, effect.Duration, step, corner + new Vector2((step + 0.5f) * Cell, -Cell * 0.55f));
            number++;
        }
        LookAt(new Vector2(Columns * Row, (number + Columns - 1) / Columns * Cell));
    }

    private static void Show(SkeletonModel model, float duration, int step, Vector2 position)
    {
        var still = SkeletonAnimation.Create(model, "Effect");
        still.IsMoving = false;
        var skeleton = still.Skeleton!;
        skeleton.Set(0, Effect.PlayClip, isLoop: false);
        if (model.HasClip(Effect.LoopClip))
            skeleton.Set(1, Effect.LoopClip, isLoop: true);
        // Takes the middle of each step: an effect of 0.7 s is shown at 0.05 s, 0.15 s and so on
        // up to 0.65 s.
        skeleton.Advance(duration * (step + 0.5f) / Steps);
        // Measured after the advance, so each picture has its own scale. Large ones shrink to 90%
        // of a cell, and small ones stay at half size.
        var scale = Math.Min(0.5f, Cell * 0.9f / Math.Max(skeleton.Bounds.Width, skeleton.Bounds.Height));
        still.Transform.LocalScale = new Vector3(scale, scale, 1f);
        still.Transform.Position = new Vector3(position, 0f);
    }
}
