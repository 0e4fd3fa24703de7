using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>
/// Fades parts of the HUD while they cover a player or another figure. Its object has to fill the window. In lists, only the backgrounds of
/// the rows fade, so that the text stays readable.
/// </summary>
public sealed class SeeThroughParts : UITankoBase
{
    private const float FadeSeconds = 0.25f;

    // In seconds. Nobody moves far in between.
    private const float CheckInterval = 0.1f;

    private readonly List<(CanvasGroup Part, bool IsCovering)> _seen = [];
    private float _nextCheck;

    public List<CanvasGroup> Parts { get; set; } = [];

    public List<RectTransform> Lists { get; set; } = [];

    /// <summary>The path from a row to its background.</summary>
    public string Ground { get; set; } = "Ground";

    /// <summary>Whether the parts fade only when they cover the current player's name, since text on text is unreadable.</summary>
    public bool IsForOwnName { get; set; }

    /// <summary>The opacity of faded parts.</summary>
    public float Faded { get; set; } = 0.35f;

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    protected override void Update()
    {
        if (Cursor is null)
            return;
        if (Time.UnscaledNow >= _nextCheck)
            FindCovering(Cursor);
        var step = (1f - Faded) * Time.UnscaledDeltaTime / FadeSeconds;
        foreach (var (group, isCovering) in _seen)
        {
            if (!group.IsAlive())
                continue;
            var opacity = Math.Clamp(group.Opacity + (isCovering ? -step : step), Faded, 1f);
            if (opacity != group.Opacity)
                group.Opacity = opacity;
        }
    }

    private void FindCovering(IMatchCursor match)
    {
        _nextCheck = Time.UnscaledNow + CheckInterval;
        _seen.Clear();
        var window = RectTransform.WorldArea;
        foreach (var group in Parts)
            Add(group);
        foreach (var list in Lists)
        {
            foreach (var row in list.Transform.Children)
            {
                if (row.Find(Ground)?.SceneObject.GetComponent<CanvasGroup>() is { } ground)
                    Add(ground);
            }
        }

        void Add(CanvasGroup group)
        {
            var area = group.RectTransform.WorldArea;
            var windowArea = Rect.FromMinMax((area.Min - window.Min) / window.Size, (area.Max - window.Min) / window.Size);
            _seen.Add((group, group.SceneObject.IsActive && (IsForOwnName ? match.IsOwnNameIn(windowArea) : match.IsAnybodyIn(windowArea))));
        }
    }
}
