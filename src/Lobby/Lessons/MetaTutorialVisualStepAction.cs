using System.Numerics;

namespace Lobby.Lessons;

/// <summary>Whether the speaking character is drawn as it is (left) or mirrored (right). Without a direction, there is no hint.</summary>
public enum MetaTutorialHintDirectionType
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>The side of the control on which the hint is if both have the same room. If not, the hint is on the side with more room.</summary>
public enum MetaTutorialHintAnchor
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>The direction in which the finger points.</summary>
public enum MetaTutorialFingerDirectionType
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>What a step shows. Offsets count from the centre of the control, in interface units.</summary>
public sealed class MetaTutorialVisualStepActionConfig : IMetaTutorialStepActionConfig
{
    public MetaTutorialHintDirectionType HintDirectionType { get; set; }

    public MetaTutorialHintAnchor HintAnchor { get; set; }

    /// <summary>The localization key of the hint.</summary>
    public string? HintText { get; set; }

    public Vector2 HintOffset { get; set; }

    public MetaTutorialFingerDirectionType FingerDirectionType { get; set; }

    public Vector2 FingerOffset { get; set; }

    /// <summary>The highlighted areas. Only the first can be clicked.</summary>
    public List<MaskParameters> MaskParams { get; } = [];

    public bool IsLastStep { get; set; }

    public MetaTutorialVisualStepActionConfig WithHint(MetaTutorialHintDirectionType direction, MetaTutorialHintAnchor anchor, string text, Vector2 offset)
    {
        HintDirectionType = direction;
        HintAnchor = anchor;
        HintText = text;
        HintOffset = offset;
        return this;
    }

    public MetaTutorialVisualStepActionConfig WithFinger(MetaTutorialFingerDirectionType direction, Vector2 offset)
    {
        (FingerDirectionType, FingerOffset) = (direction, offset);
        return this;
    }

    public MetaTutorialVisualStepActionConfig WithMask(MetaTutorialMaskType type, Vector2 offset, Vector2 margin) =>
        WithAdditionalMask(type, 0, offset, margin);

    /// <param name="type">The shape of the highlighted area.</param>
    /// <param name="uiPathNodeId">The control to highlight, or 0 for that of the step.</param>
    /// <param name="offset">The offset from the centre of the control.</param>
    /// <param name="margin">The extra size, for both sides together.</param>
    public MetaTutorialVisualStepActionConfig WithAdditionalMask(MetaTutorialMaskType type, int uiPathNodeId, Vector2 offset, Vector2 margin)
    {
        MaskParams.Add(new() { MaskType = type, MaskOffset = offset, MaskMargin = margin, UIPathNodeId = uiPathNodeId });
        return this;
    }

    public MetaTutorialVisualStepActionConfig LastStep()
    {
        IsLastStep = true;
        return this;
    }
}

/// <summary>Covers everything with a dark overlay, except for the highlighted areas, and explains what to click.</summary>
[MetaTutorialStepAction(typeof(MetaTutorialVisualStepActionConfig))]
public sealed class MetaTutorialVisualStepAction(
    IMetaTutorialInputController input, IUIManager uiManager, IMetaTutorialUIPathProvider paths, MetaTutorialVisualStepActionConfig config)
    : MetaTutorialStepActionBase
{
    private MetaTutorialModel? _metaTutorialModel;

    protected override void OnExecute(IMetaTutorialStepConditionResult? result)
    {
        _metaTutorialModel = uiManager.ShowView<MetaTutorialViewModel, MetaTutorialModel>();
        if (_metaTutorialModel is { } model)
        {
            model.HintDirectionType = config.HintDirectionType;
            model.HintAnchor = config.HintAnchor;
            model.HintText = config.HintText;
            model.HintOffset = config.HintOffset;
            model.FingerDirectionType = config.FingerDirectionType;
            model.FingerOffset = config.FingerOffset;
            foreach (var mask in config.MaskParams)
                mask.TargetUIPath = mask.UIPathNodeId != 0 ? paths.GetPathByNodeId(mask.UIPathNodeId) : result?.UIPath;
            model.SetMaskParameters(config.MaskParams);
            model.TargetUIPath = result?.UIPath;
        }
        // Necessary even without the overlay, since the control can still be clicked.
        input.EnableInput();
    }

    protected override void OnReset()
    {
        if (!config.IsLastStep)
            input.DisableInput();
        var model = _metaTutorialModel;
        _metaTutorialModel = null;
        if (model is { IsInitialized: true, CompositeDisposable.IsDisposed: false })
            model.Dispose();
    }
}
