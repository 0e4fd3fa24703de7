/*
 * Draws the sprites of the interface atlas in a grid ordered by name, each with its name below it,
 * and fits the view to the rows and columns in use.
 */
using System.Numerics;
using ContentBuilder.Pictures;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Visual.Figures;

namespace Visual.Pictures;

/// <summary>Shows all pictures of the interface. The detail limits them to names that begin with it, such as "weapon".</summary>
public sealed class IconsScene : FigureScene
{
    private const int MaxColumns = 12;
    private const float Cell = 1.6f;

    public override Color Background => new(0.8f, 0.86f, 0.95f);

    public override void Open(VisualStage stage)
    {
        var atlas = DrawnBundles.Open("atlases/newcommon", static design => new PictureSource(design)).Load<SpriteAtlasAsset>("interface");
        var sprites = atlas.Sprites.DistinctBy(static sprite => sprite.Name)
            .Where(sprite => Detail is null || sprite.Name.StartsWith(Detail, StringComparison.Ordinal))
            .OrderBy(static sprite => sprite.Name, StringComparer.Ordinal)
            .ToArray();
        // At least one column, because the divisions below would fail with zero when no name
        // matches the detail.
        var columns = Math.Clamp(sprites.Length, 1, MaxColumns);
        for (var i = 0; i < sprites.Length; i++)
        {
            var corner = new Vector2(i % columns, -(i / columns)) * Cell;
            var icon = new SceneObject(sprites[i].Name).AddComponent<SpriteRenderer>();
            icon.Sprite = sprites[i];
            // The longer side becomes 1.3 units in a cell of 1.6, which leaves room for the name.
            var scale = 1.3f / Math.Max(sprites[i].Size.X, sprites[i].Size.Y);
            icon.Transform.LocalScale = new Vector3(scale, scale, 1f);
            icon.Transform.Position = new Vector3(corner + new Vector2(Cell / 2f, -Cell * 0.45f), 0f);
            Write(sprites[i].Name, corner + new Vector2(Cell / 2f, -Cell * 0.94f));
        }
        // Rounds the rows up: 13 sprites in 12 columns give (13 + 11) / 12 = 2 rows.
        LookAt(new Vector2(columns, (sprites.Length + columns - 1) / columns) * Cell);
    }
}
