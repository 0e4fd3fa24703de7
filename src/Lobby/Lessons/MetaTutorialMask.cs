/*
 * Turns the settings of a highlighted area into the world position and size of a hole.
 * InitializeFromMaskParameters copies the settings into a model, which the view model follows: a
 * new path looks up the control, and a new offset or margin measures it again. Movement of the
 * control itself is not observed here, so Measure must be called again to follow it.
 */
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Lobby.Lessons;

/// <summary>The shape of a highlighted area.</summary>
public enum MetaTutorialMaskType
{
    None = 0,
    Circle = 1,
    Rectangle = 2,
    Button = 3,
    ArsenalBoard = 4,
}

public sealed class MaskParameters
{
    public MetaTutorialMaskType MaskType;
    public Vector2 MaskOffset;
    public Vector2 MaskMargin;
    public string? TargetUIPath;

    /// <summary>The control to highlight, or 0 for that of the step.</summary>
    public int UIPathNodeId;
}

public sealed partial class MetaTutorialMaskModel(ILogger log) : ModelBase<MetaTutorialMaskModel>(log)
{
    [Observable] public partial MetaTutorialMaskType MaskType { get; set; }

    [Observable] public partial Vector2 MaskOffset { get; set; }

    [Observable] public partial Vector2 MaskMargin { get; set; }

    [Observable] public partial string? TargetUIPath { get; set; }

    /// <summary>
    /// Copies the values, so later changes to maskParams do not reach the model. UIPathNodeId is
    /// not copied: the control is chosen by TargetUIPath alone.
    /// </summary>
    public void InitializeFromMaskParameters(MaskParameters maskParams)
    {
        ArgumentNullException.ThrowIfNull(maskParams);
        MaskType = maskParams.MaskType;
        MaskOffset = maskParams.MaskOffset;
        MaskMargin = maskParams.MaskMargin;
        // Set last, so that the measurement started by a new path already uses the new offset and
        // margin.
        TargetUIPath = maskParams.TargetUIPath;
    }
}

/// <summary>A hole in the dark overlay, around a control.</summary>
public sealed partial class MetaTutorialMaskViewModel(IMetaTutorialUIElementProvider elements, MetaTutorialMaskModel model, ILogger log)
    : ViewModelBase<MetaTutorialMaskModel, MetaTutorialMaskViewModel>(model, log)
{
    /// <summary>
    /// None and unlisted values share the default arm, so a new mask type needs an arm of its own.
    /// </summary>
    public string MaskTypeGroup => Model.MaskType switch
    {
        MetaTutorialMaskType.Circle => "FakeCircleMask",
        MetaTutorialMaskType.Rectangle => "FakeRectMask",
        MetaTutorialMaskType.Button => "FakeButtonMask",
        MetaTutorialMaskType.ArsenalBoard => "FakeArsenalBoardMask",
        _ => "",
    };

    /// <summary>The centre of the hole in world coordinates.</summary>
    [Observable] public partial Vector3 MaskOffset { get; private set; }

    [Observable] public partial Vector2 MaskSize { get; private set; }

    [Observable] public partial RectTransform? TargetTransform { get; private set; }

    /// <summary>Updates the position and size of the hole, since the control may have moved.</summary>
    public void Measure()
    {
        if (TargetTransform is not { } target)
            return;
        // A destroyed control can't be measured, so the hole shrinks to zero size at the origin.
        if (!target.IsAlive())
        {
            (MaskOffset, MaskSize) = (default, default);
            return;
        }
        // The offset is added in the control's local space, before the transform: centre (50, 20)
        // and offset (10, -5) give the local point (60, 15, 0).
        MaskOffset = target.Transform.TransformPoint(new Vector3(target.Rect.Center + Model.MaskOffset, 0f));
        // The margin is a total per axis, not per side: 100 by 40 with margin 20 by 10 gives 120
        // by 50.
        MaskSize = target.Size + Model.MaskMargin;
    }

    protected override void OnInitialize()
    {
        Model.CompositeDisposable.Follow(Model, model => model.TargetUIPath, path =>
        {
            TargetTransform = string.IsNullOrEmpty(path) ? null : elements.GetUIElementTransform(path);
            Measure();
        });
        Model.WhenAny(model => model.MaskOffset, model => model.MaskMargin).Subscribe(_ => Measure()).AddTo(Model.CompositeDisposable);
    }
}
