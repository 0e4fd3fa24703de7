/*
 * Draws a table with a row for each character and ten columns: five directions with the normal
 * attack, then the same five with the rage attack. Open loads the matching figures, and Show poses
 * one figure per cell, frozen shortly after the attack begins and with its gun pointed in the
 * given direction. The name is written below each row, and the camera is made last, when the size
 * is known.
 */
using System.Numerics;
using Engine.Skeletons;

namespace Visual.Figures;

/// <summary>Shows how characters hold their weapons when they aim up, sideways and down. The detail limits them to names like "pocko".</summary>
public sealed class AimsScene : FigureScene
{
    private const float Cell = 1.75f;
    private const float MomentOfBlow = 0.05f;

    /// <summary>
    /// Upward aims show the back of the character. 45 and 0 degrees share the clip "side" and
    /// differ in the figure and the angle.
    /// </summary>
    private static readonly (int Degrees, bool IsBack, string Clip)[] Aims =
        [(90, true, "top"), (45, true, "side"), (0, false, "side"), (-45, false, "diagonal"), (-90, false, "down")];

    public override void Open(VisualStage stage)
    {
        var files = Files.Where(file => file.Name.StartsWith($"characters/{Detail}", StringComparison.Ordinal)).ToArray();
        // Compiling runs in parallel, but the order is kept, because the loop below pairs
        // models[row] with files[row].
        var models = files.AsParallel().AsOrdered().Select(static file => Load(file, 0.72f)).ToArray();
        for (var row = 0; row < files.Length; row++)
        {
            var column = 0;
            foreach (var attack in (ReadOnlySpan<string>)["attack_", "attack_rage_"])
            {
                foreach (var (degrees, isBack, clip) in Aims)
                {
                    // Half a cell centers the figure in its column. The first one is at (0.875,
                    // -1.4875), since y goes down with each row.
                    var position = new Vector2(column++ + 0.5f, -row - 0.85f) * Cell;
                    Show(isBack ? models[row].Back! : models[row].Front, attack + clip, float.DegreesToRadians(degrees), position);
                }
            }
            Write(files[row].Name, new Vector2(Cell, -(row + 0.95f) * Cell));
        }
        LookAt(new Vector2(Aims.Length * 2, files.Length) * Cell);
    }

    private static void Show(SkeletonModel model, string clip, float angle, Vector2 position)
    {
        var figure = SkeletonAnimation.Create(model, clip);
        figure.IsMoving = false;
        figure.Transform.Position = new Vector3(position, 0f);
        var skeleton = figure.Skeleton!;
        skeleton.Set(0, "idle", isLoop: true);
        skeleton.Set(1, clip, isLoop: false);
        skeleton.Advance(MomentOfBlow);
        // The target is one unit from the gun in the direction of the aim, about (0.71, 0.71) away
        // for 45 degrees. It's set after Advance, because the position of the gun depends on the
        // pose.
        skeleton.SetBonePosition("IK_GUN", skeleton.GetBonePosition("gun_bone") + new Vector2(MathF.Cos(angle), MathF.Sin(angle)));
    }
}
