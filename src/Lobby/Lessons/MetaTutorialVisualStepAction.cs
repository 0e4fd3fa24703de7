using System.Numerics;

namespace Lobby.Lessons;

/// <summary>On which side of his words the one who speaks stands.</summary>
public enum MetaTutorialHintDirectionType
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>On which side of the control a hint is.</summary>
public enum MetaTutorialHintAnchor
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>Where the hand points to.</summary>
public enum MetaTutorialFingerDirectionType
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>What a step shows. Everything is measured from the middle of its control, in units of the interface.</summary>
public sealed class MetaTutorialVisualStepActionConfig : IMetaTutorialStepActionConfig
{
    public MetaTutorialHintDirectionType HintDirectionType { get; set; }

    public MetaTutorialHintAnchor HintAnchor { get; set; }

    /// <summary>The key of a text.</summary>
    public string? HintText { get; set; }

    public Vector2 HintOffset { get; set; }

    public MetaTutorialFingerDirectionType FingerDirectionType { get; set; }

    public Vector2 FingerOffset { get; set; }

    /// <summary>What stays bright. Only the first can be pressed.</summary>
    public List<MaskParameters> MaskParams { get; } = [];

    public bool IsLastStep { get; set; }

    public MetaTutorialVisualStepActionConfig WithHint(MetaTutorialHintDirectionType direction, MetaTutorialHintAnchor anchor, string text, Vector2 offset)
    {
        (HintDirectionType, HintAnchor, HintText, HintOffset) = (direction, anchor, text, offset);
        return this;
    }

    public MetaTutorialVisualStepActionConfig WithFinger(MetaTutorialFingerDirectionType direction, Vector2 offset)
    {
        (FingerDirectionType, FingerOffset) = (direction, offset);
        return this;
    }

    public MetaTutorialVisualStepActionConfig WithMask(MetaTutorialMaskType type, Vector2 offset, Vector2 margin) => WithAdditionalMask(type, 0, offset, margin);

    /// <param name="type">Its shape.</param>
    /// <param name="uiPathNodeId">Around what it is, when that isn't the control of the step.</param>
    /// <param name="offset">From the middle.</param>
    /// <param name="margin">How much larger it is, both sides together.</param>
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

/// <summary>Lays a veil over everything but the control that the player is to press.</summary>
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
            (model.HintDirectionType, model.HintAnchor) = (config.HintDirectionType, config.HintAnchor);
            (model.HintText, model.HintOffset) = (config.HintText, config.HintOffset);
            (model.FingerDirectionType, model.FingerOffset) = (config.FingerDirectionType, config.FingerOffset);
            foreach (var mask in config.MaskParams)
                mask.TargetUIPath = mask.UIPathNodeId != 0 ? paths.GetPathByNodeId(mask.UIPathNodeId) : result?.UIPath;
            model.SetMaskParameters(config.MaskParams);
            model.TargetUIPath = result?.UIPath;
        }
        // Also when nothing can be shown: the control is there all the same.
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
