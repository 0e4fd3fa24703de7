using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Layout;

/// <summary>Shows a number of copies of a template, such as the lines between the steps of a bar.</summary>
public sealed class SeparatorController : UITankoBase
{
    // A list of its own, because destroyed copies are still children until the end of the frame.
    private List<SceneObject>? _copies;

    /// <summary>The object to copy. It is hidden and not a child of this one.</summary>
    public RectTransform? SeparatorTemplate { get; set; }

    public int Count
    {
        get;
        set
        {
            field = value;
            Fill();
        }
    }

    protected override void OnEnable() => Fill();

    private void Fill()
    {
        if (SeparatorTemplate is null || !IsRunning)
            return;
        _copies ??= [.. Transform.Children.Select(static child => child.SceneObject)];
        var count = Math.Max(Count, 0);
        while (_copies.Count > count)
        {
            _copies[^1].Destroy();
            _copies.RemoveAt(_copies.Count - 1);
        }
        while (_copies.Count < count)
        {
            var copy = SeparatorTemplate.SceneObject.Instantiate(Transform);
            copy.SetActive(true);
            _copies.Add(copy);
        }
    }
}
