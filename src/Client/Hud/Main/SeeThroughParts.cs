using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>
/// Fades parts of the interface while somebody in the match is below them. It is on an object that fills the window. Of a list, only the
/// grounds of its rows fade: they have to be read.
/// </summary>
public sealed class SeeThroughParts : UITankoBase
{
    private const float FadeSeconds = 0.25f;

    // Nobody gets far in between.
    private const float Pause = 0.1f;

    private readonly List<(CanvasGroup Part, bool IsCovering)> _seen = [];
    private float _nextLook;

    public List<CanvasGroup> Parts { get; set; } = [];

    public List<RectTransform> Lists { get; set; } = [];

    /// <summary>The way from a row to its ground.</summary>
    public string Ground { get; set; } = "Ground";

    /// <summary>They fade for the own name alone: words through words can't be read.</summary>
    public bool IsForOwnName { get; set; }

    /// <summary>What is left of their opacity.</summary>
    public float Faded { get; set; } = 0.35f;

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    protected override void Update()
    {
        if (Cursor is null)
            return;
        if (Time.UnscaledNow >= _nextLook)
            Look(Cursor);
        var step = (1f - Faded) * Time.UnscaledDeltaTime / FadeSeconds;
        foreach (var (part, isCovering) in _seen)
        {
            if (!part.IsAlive())
                continue;
            var opacity = Math.Clamp(part.Opacity + (isCovering ? -step : step), Faded, 1f);
            if (opacity != part.Opacity)
                part.Opacity = opacity;
        }
    }

    private void Look(IMatchCursor match)
    {
        _nextLook = Time.UnscaledNow + Pause;
        _seen.Clear();
        var window = RectTransform.WorldArea;
        foreach (var part in Parts)
            Add(part);
        foreach (var list in Lists)
        {
            foreach (var row in list.Transform.Children)
            {
                if (row.Find(Ground)?.SceneObject.GetComponent<CanvasGroup>() is { } ground)
                    Add(ground);
            }
        }

        void Add(CanvasGroup part)
        {
            var area = part.RectTransform.WorldArea;
            var place = Rect.FromMinMax((area.Min - window.Min) / window.Size, (area.Max - window.Min) / window.Size);
            _seen.Add((part, part.SceneObject.IsActive && (IsForOwnName ? match.IsOwnNameIn(place) : match.IsAnybodyIn(place))));
        }
    }
}
