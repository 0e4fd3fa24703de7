/*
 * Rotates through a list of objects inside one row, with a sliding transition between neighbours.
 * Launch moves the objects into the row, hides them, shows the selected one and starts the Rotate
 * routine, which calls Select once per period. Select shows the next object and starts Slide,
 * which moves the whole row and then hides the previous object. Both routines share the selected
 * index and the row's position, so they are stopped before the list is replaced and on disable.
 */
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>Shows several objects in turn: "+ DemonstrationScroll Content=Row ContentObjects &lt;- Offers".</summary>
public sealed class DemonstrationScroll : TankoBase
{
    private readonly List<RectTransform> _contentObjects = [];
    private Routine? _rotation;
    private Routine? _slide;
    /// <summary>
    /// Is -1 while there are no objects, which keeps Launch from starting. It survives disabling,
    /// so the rotation resumes with the same object.
    /// </summary>
    private int _selectedIndex = -1;
    /// <summary>
    /// Objects are prepared once per list; otherwise each enabling would add another glow.
    /// </summary>
    private bool _isPrepared;

    /// <summary>The time from one object to the next, in seconds.</summary>
    public float TargetSwitchPeriod { get; set; } = 4f;

    /// <summary>The duration of the transition, as a part of <see cref="TargetSwitchPeriod"/>.</summary>
    public float AnimationTimeNormalizedFromSwitchPeriod { get; set; } = 0.15f;

    /// <summary>The row into which all objects are moved.</summary>
    public RectTransform? Content { get; set; }

    /// <summary>A template, which is copied behind each object.</summary>
    public SceneObject? GlowBackground { get; set; }

    public IReadOnlyList<SceneObject>? ContentObjects
    {
        // An array, because a copy of a view gets a copy of it. A read-only list would be shared, with the objects of the original.
        get => _contentObjects.Select(static item => item.SceneObject).ToArray();
        set
        {
            StopAll();
            _contentObjects.Clear();
            _contentObjects.AddRange((value ?? []).Select(static item => item.Transform.Rect).OfType<RectTransform>());
            _selectedIndex = _contentObjects.Count > 0 ? 0 : -1;
            _isPrepared = false;
            if (IsRunning)
                Launch();
        }
    }

    protected override void OnEnable() => Launch();

    protected override void OnDisable() => StopAll();

    private void Launch()
    {
        if (_selectedIndex < 0 || Content is null)
            return;
        foreach (var item in _contentObjects.Where(static item => item.IsAlive()))
        {
            if (!_isPrepared)
                Prepare(item);
            item.SceneObject.SetActive(false);
        }
        _isPrepared = true;
        Show(_selectedIndex);
        _rotation = StartRoutine(Rotate());
    }

    private void Prepare(RectTransform item)
    {
        if (GlowBackground is not null)
        {
            var glow = GlowBackground.Instantiate(item.Transform);
            // The first sibling is drawn behind the others.
            glow.Transform.SiblingIndex = 0;
            glow.SetActive(true);
        }
        item.Transform.SetParent(Content!.Transform, keepWorld: false);
        item.Transform.LocalScale = System.Numerics.Vector3.One;
        item.AnchoredPosition = default;
    }

    private void Show(int index)
    {
        if (!_contentObjects[index].IsAlive())
            return;
        _contentObjects[index].SceneObject.SetActive(true);
        // Moving the object to the end places it after the one it replaces, even when the index
        // wraps to 0.
        _contentObjects[index].Transform.SiblingIndex = Content!.Transform.Children.Count - 1;
        MoveContent(0f);
    }

    private IEnumerator<Wait> Rotate()
    {
        while (true)
        {
            yield return Wait.Seconds(TargetSwitchPeriod);
            Select((_selectedIndex + 1) % _contentObjects.Count);
        }
    }

    private void Select(int index)
    {
        // Adding the count keeps the index from going negative: with three objects, index 0 gives
        // (0 + 3 - 1) % 3 = 2. A single object is its own predecessor and doesn't slide.
        var before = _contentObjects[(index + _contentObjects.Count - 1) % _contentObjects.Count];
        _selectedIndex = index;
        _slide?.Stop();
        Show(index);
        if (before != _contentObjects[index] && before.IsAlive() && _contentObjects[index].IsAlive())
            _slide = StartRoutine(Slide(before, index));
    }

    private IEnumerator<Wait> Slide(RectTransform before, int index)
    {
        var duration = TargetSwitchPeriod * AnimationTimeNormalizedFromSwitchPeriod;
        before.SceneObject.SetActive(true);
        // Both objects are active now, and their positions are read right below, so the layout
        // can't wait for the next frame.
        LayoutGroup.Rebuild(Content!);
        var distance = before.AnchoredPosition.X - _contentObjects[index].AnchoredPosition.X;
        var start = Time.Now;
        while (Time.Now - start < duration)
        {
            // The slide slows down towards its end: halfway, left is 0.5 and the row has covered 1
            // - 0.25 = 0.75 of the distance.
            var left = 1f - Math.Clamp((Time.Now - start) / duration, 0f, 1f);
            MoveContent(distance * (1f - left * left));
            yield return Wait.Frame;
        }
        if (before.IsAlive())
            before.SceneObject.SetActive(false);
        // Without the previous object the row starts with this one, so its offset goes back to 0.
        Show(index);
    }

    private void MoveContent(float x) => Content!.AnchoredPosition = Content.AnchoredPosition with { X = x };

    private void StopAll()
    {
        _rotation?.Stop();
        _slide?.Stop();
    }
}
