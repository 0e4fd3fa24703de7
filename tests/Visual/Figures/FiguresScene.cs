/*
 * Lays out figures in a grid of ten columns, with one cell for each skin and one more for the back
 * if there is one. Open loads the figures and counts the cells, and Show turns a cell's number
 * into a place, fits the figure into it and writes its name below. The number of rows is known
 * only after all cells are counted, so the camera comes last.
 */
using System.Numerics;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Visual.Figures;

/// <summary>Shows all figures side by side. The detail limits them to a folder, such as "characters".</summary>
public sealed class FiguresScene : FigureScene
{
    private const int Columns = 10;
    private const float Cell = 1.7f;

    public override void Open(VisualStage stage)
    {
        var files = Files.Where(file => Detail is null || file.Name.StartsWith(Detail, StringComparison.Ordinal)).ToArray();
        var models = files.AsParallel().AsOrdered().Select(static file => Load(file, 0.5f)).ToArray();
        var cellIndex = 0;
        for (var i = 0; i < files.Length; i++)
        {
            // A figure without skins still gets one cell, with the default skin. The label leaves
            // out the folder.
            foreach (var skin in models[i].Front.Data.Skins.DefaultIfEmpty(SkeletonData.DefaultSkin))
                Show(models[i].Front, files[i].Name[(files[i].Name.IndexOf('/') + 1)..], skin, cellIndex++);
            // The back follows the front's last skin and has no label, since the name is already
            // there.
            if (models[i].Back is { } back)
                Show(back, "", SkeletonData.DefaultSkin, cellIndex++);
        }
        // Rounds the rows up: 23 cells take (23 + 9) / 10 = 3 rows.
        LookAt(new Vector2(Columns, (cellIndex + Columns - 1) / Columns) * Cell);
    }

    private static void Show(SkeletonModel model, string name, string skin, int number)
    {
        var figure = SkeletonAnimation.Create(model, name);
        var skeleton = figure.Skeleton!;
        skeleton.SetSkin(skin);
        // Cell 23 is in column 3 and row 2, so its corner is at (5.1, -3.4).
        var corner = new Vector2(number % Columns, -(number / Columns)) * Cell;
        // The figure takes at most the part from 0.04 to 0.88 of the cell's height, which leaves
        // the bottom for the label.
        Rest(figure, corner + new Vector2(Cell / 2f, -Cell * 0.46f), Cell * 0.84f);
        Write(skin == SkeletonData.DefaultSkin ? name : $"{name} {skin}", corner + new Vector2(Cell / 2f, -Cell * 0.95f));
    }
}
