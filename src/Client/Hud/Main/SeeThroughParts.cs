using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>Takes parts of the interface away while somebody in the match is below them. It is on an object that fills the window.</summary>
public sealed class SeeThroughParts : UITankoBase
{
    // Half clear, neither could be read.
    private const float Faded = 0f;
    private const float FadeSeconds = 0.25f;

    // Nobody gets far in between.
    private const float Pause = 0.1f;

    private bool[] _isCovering = [];
    private float _nextLook;

    public List<CanvasGroup> Parts { get; set; } = [];

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    protected override void Update()
    {
        if (Cursor is null)
            return;
        if (Time.UnscaledNow >= _nextLook)
            Look(Cursor);
        var step = (1f - Faded) * Time.UnscaledDeltaTime / FadeSeconds;
        for (var i = 0; i < Parts.Count; i++)
        {
            var opacity = Math.Clamp(Parts[i].Opacity + (_isCovering[i] ? -step : step), Faded, 1f);
            if (opacity != Parts[i].Opacity)
                Parts[i].Opacity = opacity;
        }
    }

    private void Look(IMatchCursor match)
    {
        _nextLook = Time.UnscaledNow + Pause;
        if (_isCovering.Length != Parts.Count)
            _isCovering = new bool[Parts.Count];
        var window = RectTransform.WorldArea;
        for (var i = 0; i < Parts.Count; i++)
        {
            var area = Parts[i].RectTransform.WorldArea;
            _isCovering[i] = Parts[i].SceneObject.IsActive
                && match.IsAnybodyIn(Rect.FromMinMax((area.Min - window.Min) / window.Size, (area.Max - window.Min) / window.Size));
        }
    }
}
