using System.Numerics;
using ContentBuilder.Figures;
using ContentBuilder.Pictures;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Skeletons;
using Visual.Pictures;

namespace Visual.Figures;

/// <summary>
/// Shows drawings without their names, in the size of the game and in random order, to test whether strangers recognize them. The detail is
/// "characters", "enemies" or beginnings of icon names, such as "perk+badge". "perk#2" gives another order. The names are written to the console.
/// </summary>
public sealed class RiddleScene : FigureScene
{
    // The width that the camera of a match shows.
    private const float Width = 11.7f;
    private const float IconSize = 0.7f;

    // Parts that are never visible without the figure to which they belong.
    private static readonly string[] Companions = ["_aim", "llama_blink", "train_blink", "tube_blink", "hotspot_idle"];

    public override void Open(VisualStage stage)
    {
        var asked = (Detail ?? "characters").Split('#');
        var (words, salt) = (asked[0].Split('+'), asked.Length > 1 ? asked[1] : "");
        var figures = Files.Where(file => words.Any(word => file.Name.StartsWith(word + "/", StringComparison.Ordinal)))
            .Where(static file => !Companions.Any(file.Name.EndsWith))
            .ToArray();
        var riddles = figures.Length > 0 ? figures.Select(static file => (file.Name, Show: ShowFigure(file))) : ReadIcons(words);
        var cell = figures.Length > 0 ? new Vector2(Width / 6f, 1.95f) : new Vector2(Width / 10f, 1.12f);
        var columns = (int)MathF.Round(Width / cell.X);
        var number = 0;
        foreach (var (name, show) in riddles.OrderBy(riddle => Shuffle(salt + riddle.Name)))
        {
            var corner = new Vector2(number % columns, -(number / columns)) * cell;
            show(corner + new Vector2(cell.X / 2f, -cell.Y * 0.45f));
            Write($"{++number}", corner + new Vector2(cell.X / 2f, -cell.Y * 0.93f));
            Console.WriteLine($"{number} {name}");
        }
        LookAt(new Vector2(Width, (number + columns - 1) / columns * cell.Y));
    }

    private static Action<Vector2> ShowFigure(FigureFiles file) => position =>
    {
        var (model, _) = Load(file, 0.72f);
        Rest(SkeletonAnimation.Create(model, file.Name), position, 1.7f);
    };

    private static IEnumerable<(string Name, Action<Vector2> Show)> ReadIcons(string[] words) =>
        DrawnBundles.Open("atlases/newcommon", static design => new PictureSource(design)).Load<SpriteAtlasAsset>("interface").Sprites
            .DistinctBy(static sprite => sprite.Name)
            .Where(sprite => words.Any(word => sprite.Name.StartsWith(word, StringComparison.Ordinal)))
            .Select(static sprite => (sprite.Name, (Action<Vector2>)(position =>
            {
                var icon = new SceneObject(sprite.Name).AddComponent<SpriteRenderer>();
                icon.Sprite = sprite;
                var scale = IconSize / Math.Max(sprite.Size.X, sprite.Size.Y);
                icon.Transform.LocalScale = new Vector3(scale, scale, 1f);
                icon.Transform.Position = new Vector3(position, 0f);
            })));

    /// <summary>Returns a number for sorting, which is the same each time, so that answers can be compared.</summary>
    private static uint Shuffle(string name) => name.Aggregate(2166136261u, static (hash, letter) => (hash ^ letter) * 16777619u);
}
