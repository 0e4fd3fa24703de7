/*
 * Draws one clip for every default character as eight still pictures, spread evenly over the
 * length of the clip. Two characters share a row, so the picture is sixteen cells wide. Each step
 * gets its own figure, which is advanced once and then stays still.
 */
using System.Numerics;
using Engine.Skeletons;

namespace Visual.Figures;

/// <summary>Shows a clip of all characters, in eight pictures each. The detail is the clip, such as "2nd".</summary>
public sealed class EveryoneScene : FigureScene
{
    private const int Steps = 8;
    private static readonly Vector2 _cell = new(1.65f, 1.9f);

    public override void Open(VisualStage stage)
    {
        var clip = Detail ?? "start_menu_idle_2";
        var files = Files.Where(static file => file.Name.StartsWith("characters/", StringComparison.Ordinal) && file.Name.EndsWith("_default")).ToArray();
        var models = files.AsParallel().AsOrdered().Select(static file => Load(file, 0.72f).Front).ToArray();
        for (var i = 0; i < files.Length; i++)
        {
            for (var step = 0; step < Steps; step++)
            {
                var figure = SkeletonAnimation.Create(models[i], clip);
                figure.IsMoving = false;
                figure.Skeleton!.Set(0, clip, isLoop: false);
                // Takes the middle of each eighth: a clip of 2 s is shown at 0.125 s, 0.375 s and
                // so on up to 1.875 s, never at its very end.
                figure.Skeleton.Advance(figure.Skeleton.GetCurrent(0)!.Duration * (step + 0.5f) / Steps);
                var (column, row) = (i % 2 * Steps + step, i / 2);
                figure.Transform.Position = new Vector3(new Vector2(column + 0.5f, -row - 0.9f) * _cell, 0f);
            }
        }
        // Rounds the rows up, so five characters take three rows.
        LookAt(new Vector2(Steps * 2, (files.Length + 1) / 2) * _cell);
    }
}
