using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Layout;

public enum MoveInParentAxisType
{
    Horizontal = 0,
    Vertical = 1,
}

/// <summary>Moves its object along its parent, from the left or the top: "+ MoveInParentWidget Amount &lt;- Progress".</summary>
public sealed class MoveInParentWidget : UITankoBase
{
    private const float Tolerance = 0.001f;

    private float _amount;
    private float _beginPadding;
    private float _endPadding;

    public MoveInParentAxisType AxisType
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    /// <summary>Whether the paddings are parts of the parent's length, from 0 to 1.</summary>
    public bool PaddingsIngPercents
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    /// <summary>The minimum distance to the start of the parent.</summary>
    public float BeginPadding
    {
        get => _beginPadding;
        set => Change(ref _beginPadding, value, value);
    }

    /// <summary>The minimum distance to the end of the parent.</summary>
    public float EndPadding
    {
        get => _endPadding;
        set => Change(ref _endPadding, value, value);
    }

    /// <summary>The position along the parent, from 0 to 1.</summary>
    public float Amount
    {
        get => _amount;
        set => Change(ref _amount, value, Math.Clamp(value, 0f, 1f));
    }

    protected override void OnEnable() => Place();

    private void Change(ref float field, float value, float stored)
    {
        if (!(Math.Abs(value - field) >= Tolerance))
            return;
        field = stored;
        Place();
    }

    private void Place()
    {
        if (!IsRunning || Transform.Parent?.Rect is not { } parent)
            return;
        // The parent may be a list that has just been filled and has no final size yet.
        LayoutGroup.SettleAll();
        var axis = (int)AxisType;
        var length = parent.Size[axis];
        var (begin, end) = PaddingsIngPercents ? (_beginPadding * length, _endPadding * length) : (_beginPadding, _endPadding);
        // Vertically, the start is at the top.
        var distance = AxisType == MoveInParentAxisType.Horizontal
            ? Clamp(_amount * length, begin, length - end)
            : Clamp((1f - _amount) * length, end, length - begin);
        var position = Transform.LocalPosition;
        position[axis] = distance - length * parent.Pivot[axis];
        Transform.LocalPosition = position;
    }

    // Math.Clamp throws if the paddings overlap.
    private static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;
}
