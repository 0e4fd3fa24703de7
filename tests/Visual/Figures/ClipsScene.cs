using System.Numerics;
using Engine.Skeletons;

namespace Visual.Figures;

/// <summary>
/// Shows all clips of a figure, each as a row of eight pictures. The detail is the figure: "characters/pocko_default", with "+back" for its back, or
/// "ui/stickers+cry" for a skin.
/// </summary>
public sealed class ClipsScene : FigureScene
{
    private const int Steps = 8;
    private const float Gap = 0.12f;

    // In seconds. The picture is taken after this time, which is taken into account so that each row starts with the beginning of its clip.
    private const float Wait = 0.5f;

    public override float PictureTime => Wait - 0.01f;

    public override void Open(VisualStage stage)
    {
        var words = (Detail ?? "characters/pocko_default").Split('+');
        var files = Files.FirstOrDefault(file => file.Name == words[0])
            ?? throw new ArgumentException($"There is no figure \"{words[0]}\".");
        var (model, back) = Load(files, 0.72f);
        var skin = words.Length > 1 && words[1] != "back" ? words[1] : null;
        if (words is [_, "back"])
            model = back!;

        var rest = new Skeleton(model);
        rest.SetSkin(skin);
        var bounds = rest.Bounds;
        var cell = new Vector2(Math.Clamp(bounds.Width * 1.5f, 0.5f, 8f), Math.Clamp(bounds.Height * 1.3f, 0.5f, 6f)) + new Vector2(Gap);
        var row = 0;
        foreach (var clip in model.ClipNames)
        {
            for (var step = 0; step < Steps; step++)
            {
                var figure = SkeletonAnimation.Create(model, clip);
                figure.Skeleton!.SetSkin(skin);
                var entry = figure.Skeleton.Set(0, clip, isLoop: true);
                entry.MixDuration = 0f;
                entry.TrackTime = entry.Duration * (step + 0.001f) / Steps + entry.Duration * 8f - Wait % entry.Duration;
                figure.Transform.Position = new Vector3(new Vector2(step + 0.5f, -row - 0.5f) * cell - bounds.Center, 0f);
            }
            Write(clip, new Vector2(0.5f, -row - 0.08f) * new Vector2(1f, cell.Y));
            row++;
        }
        LookAt(new Vector2(Steps, row) * cell);
    }
}
