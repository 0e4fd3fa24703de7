using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>Pins a copy of one row to the edge of a list while the row itself is out of sight, such as the player's own place in a ranking.</summary>
public sealed class OverlaidScrollTemplateWidget : TankoBase
{
    private Transform? _target;
    private int _index = -1;
    private float _width;
    private float _height;

    public enum PinMode
    {
        Vertical = 0,
        Horizontal = 1,
    }

    public PinMode Mode { get; set; }

    /// <summary>Where the copy is pinned at the top, or at the left.</summary>
    public RectTransform? Top { get; set; }

    /// <summary>Where the copy is pinned at the bottom, or at the right.</summary>
    public RectTransform? Bottom { get; set; }

    /// <summary>The copy of the row.</summary>
    public RectTransform? TemplateRoot { get; set; }

    /// <summary>The parents of the rows, which count as one list.</summary>
    public IReadOnlyList<RectTransform> CollectionRoots { get; set; } = [];

    /// <summary>Whether the copy also covers the row while that is visible.</summary>
    public bool FollowsRow { get; set; }

    /// <summary>The index of the row in the list.</summary>
    public int Index
    {
        get => _index;
        set => (_index, _target) = (value, null);
    }

    /// <summary>The size of a row.</summary>
    public float Width
    {
        get => _width;
        set
        {
            _width = value;
            Resize(0, value);
        }
    }

    /// <inheritdoc cref="Width"/>
    public float Height
    {
        get => _height;
        set
        {
            _height = value;
            Resize(1, value);
        }
    }

    protected override void LateUpdate()
    {
        // Once found, the row is followed even if its index changes.
        if (_target?.SceneObject.IsAlive() != true && _index >= 0)
            _target = CollectionRoots.SelectMany(static root => root.Transform.Children).ElementAtOrDefault(_index);
        if (_target?.SceneObject.IsAlive() != true || Top is null || Bottom is null || TemplateRoot is null)
            return;
        LayoutGroup.SettleAll();
        // All three grow towards the end of the list.
        var (targetPosition, top, bottom) = Mode == PinMode.Vertical
            ? (-_target.Position.Y, -Top.Transform.Position.Y, -Bottom.Transform.Position.Y)
            : (_target.Position.X, Top.Transform.Position.X, Bottom.Transform.Position.X);
        var marker = targetPosition < top ? Top : targetPosition > bottom ? Bottom : null;
        if (marker is not null)
        {
            TemplateRoot.SetAnchors(marker.AnchorMin, marker.AnchorMax);
            TemplateRoot.Pivot = marker.Pivot;
            TemplateRoot.AnchoredPosition = marker.AnchoredPosition;
        }
        else if (FollowsRow)
        {
            TemplateRoot.SetAnchors(Top.AnchorMin, Top.AnchorMax);
            TemplateRoot.Pivot = Top.Pivot;
            var offset = ToParent(_target.Position) - ToParent(Top.Transform.Position);
            TemplateRoot.AnchoredPosition = Top.AnchoredPosition + (Mode == PinMode.Vertical ? new Vector2(0f, offset.Y) : new Vector2(offset.X, 0f));
        }
        TemplateRoot.SceneObject.SetActive(marker is not null || FollowsRow);

        Vector2 ToParent(Vector3 point)
        {
            var local = Top.Transform.Parent!.InverseTransformPoint(point);
            return new Vector2(local.X, local.Y);
        }
    }

    private void Resize(int axis, float size)
    {
        foreach (var rect in new[] { Top, Bottom, TemplateRoot })
        {
            if (rect is null)
                continue;
            rect.SetSize(axis, size);
            if (rect == TemplateRoot)
                continue;
            var position = rect.AnchoredPosition;
            position[axis] = rect == Top ? -size / 2f : size / 2f;
            rect.AnchoredPosition = position;
        }
    }
}
