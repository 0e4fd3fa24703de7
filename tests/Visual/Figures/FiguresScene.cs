using System.Numerics;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Visual.Figures;

/// <summary>All figures side by side, or those of one folder: "characters".</summary>
public sealed class FiguresScene : FigureScene
{
    private const int Columns = 10;
    private const float Cell = 1.7f;

    public override void Open(VisualStage stage)
    {
        var files = Files.Where(file => Detail is null || file.Name.StartsWith(Detail, StringComparison.Ordinal)).ToArray();
        var models = files.AsParallel().AsOrdered().Select(static file => Load(file, 0.5f)).ToArray();
        var place = 0;
        for (var i = 0; i < files.Length; i++)
        {
            foreach (var skin in models[i].Front.Data.Skins.DefaultIfEmpty(SkeletonData.DefaultSkin))
                Show(models[i].Front, files[i].Name[(files[i].Name.IndexOf('/') + 1)..], skin, place++);
            if (models[i].Back is { } back)
                Show(back, "", SkeletonData.DefaultSkin, place++);
        }
        LookAt(new Vector2(Columns, (place + Columns - 1) / Columns) * Cell);
    }

    private static void Show(SkeletonModel model, string name, string skin, int number)
    {
        var figure = SkeletonAnimation.Create(model, name);
        var skeleton = figure.Skeleton!;
        skeleton.SetSkin(skin);
        var clip = model.ClipNames.FirstOrDefault(static clip => clip is "idle" or "passive" or "Idle") ?? model.ClipNames.FirstOrDefault();
        if (clip is not null)
            skeleton.Set(0, clip, isLoop: true);
        skeleton.Advance(0.5f);
        var corner = new Vector2(number % Columns, -(number / Columns)) * Cell;
        var bounds = skeleton.Bounds;
        var scale = Math.Min(1f, Cell * 0.84f / Math.Max(bounds.Width, bounds.Height));
        figure.Transform.LocalScale = new Vector3(scale, scale, 1f);
        figure.Transform.Position = new Vector3(corner + new Vector2(Cell / 2f, -Cell * 0.46f) - bounds.Center * scale, 0f);
        Write(skin == SkeletonData.DefaultSkin ? name : $"{name} {skin}", corner + new Vector2(Cell / 2f, -Cell * 0.95f));
    }
}
