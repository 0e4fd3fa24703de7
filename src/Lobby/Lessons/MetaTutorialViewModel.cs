/*
 * Drives the tutorial overlay from a MetaTutorialModel, turning its settings into the world
 * positions, texts and states that are shown. OnInitialize subscribes to the model, loads the
 * finger and binds the masks; from then on, a change in the model updates the values that depend
 * on it. MetaTutorialView also calls Follow in LateUpdate with the state of the control, which
 * goes to the watchdog and decides whether the overlay is active. The subscriptions end with the
 * model's CompositeDisposable, while OnDispose gives back the finger and the masks.
 */
using System.Numerics;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents.Tutorial.Interactive;
using Screens.Skeletons;

namespace Lobby.Lessons;

/// <summary>The overlay of a lesson: it highlights the control to click, with a character who explains it and a finger that taps on it.</summary>
public sealed partial class MetaTutorialViewModel(
    IMetaTutorialUIElementProvider elements,
    ILocalizer localizer,
    ISkeltaSkeletonManager skeletons,
    MetaTutorialModel model,
    ViewModelCollection<MetaTutorialMaskViewModel, MetaTutorialMaskModel> maskViewModels,
    ILogger log,
    IMetaTutorialManager manager,
    IUIManager uiManager,
    LessonWatchdog watchdog) : ViewModelBase<MetaTutorialModel, MetaTutorialViewModel>(model, log)
{
    /// <summary>
    /// Distances from the centre of the control, in the control's own units. Place adds them to the
    /// offsets from the model.
    /// </summary>
    private const float HintHorizontalOffset = 500f;
    private const float FingerHorizontalOffset = 100f;
    private const float FingerVerticalOffset = -100f;
    private const string FingerResourceId = "skeltas_ui_fingertooltipmetatutorial";

    private static readonly string[] FingerAnimations = ["tap"];

    /// <summary>
    /// Kept so that the skeleton can be released even before its result arrives. Null while no
    /// finger is requested or loaded.
    /// </summary>
    private StaticSkeltaSkeletonDescriptor? _finger;
    private bool _isFiredSoundEvent;

    /// <summary>In world coordinates, like all positions here.</summary>
    [Observable] public partial Vector3 HintOffset { get; private set; }

    /// <summary>The scale of the speaking character, which may be mirrored. The text never is.</summary>
    public Vector3 HintScale => Model.HintDirectionType switch
    {
        MetaTutorialHintDirectionType.Left => Vector3.One,
        MetaTutorialHintDirectionType.Right => new Vector3(-1f, 1f, 1f),
        _ => Vector3.Zero,
    };

    public bool IsHintVisible => Model.HintDirectionType != MetaTutorialHintDirectionType.None;

    /// <summary>
    /// Localized anew on each read, also when the title or the reason is read. A missing key is
    /// passed on as an empty one.
    /// </summary>
    public string HintText => localizer.Localize(Model.HintText ?? "");

    /// <summary>The first line of the hint, which says what to do. The second line gives the reason.</summary>
    public string HintTitle => HintText.Split('\n')[0];

    /// <summary>
    /// "Tap here\nIt is free" gives "It is free". A text of one line gives an empty reason, and a
    /// third line is ignored.
    /// </summary>
    public string HintReason => HintText.Split('\n').ElementAtOrDefault(1) ?? "";

    [Observable] public partial string HintTextGroup { get; private set; } = "";

    [Observable] public partial string[] HintSkeletonAnimation { get; private set; } = [];

    [Observable] public partial Vector3 FingerOffset { get; private set; }

    /// <summary>
    /// Mirrored for Left, whereas HintScale mirrors for Right, so the two cannot share one
    /// conversion.
    /// </summary>
    public Vector3 FingerScale => Model.FingerDirectionType switch
    {
        MetaTutorialFingerDirectionType.Left => new Vector3(-1f, 1f, 1f),
        MetaTutorialFingerDirectionType.Right => Vector3.One,
        _ => Vector3.Zero,
    };

    public bool IsFingerVisible => Model.FingerDirectionType != MetaTutorialFingerDirectionType.None;

    [Observable] public partial ISkeltaSkeletonBuilderResult? FingerSkeletonBuilderResult { get; private set; }

    [Observable] public partial string[]? FingerSkeletonAnimation { get; private set; }

    /// <summary>
    /// Resolved when the path in the model changes, not in each frame. The control may be destroyed
    /// in the meantime, so check IsAlive before use, as Place does.
    /// </summary>
    [Observable] public partial RectTransform? TargetTransform { get; private set; }

    /// <summary>The control through which clicks pass the overlay.</summary>
    [Observable] public partial RectTransform? MaskForRaycastHole { get; private set; }

    /// <summary>Whether more is highlighted than the control to click.</summary>
    [Observable] public partial bool HasMoreToSee { get; private set; }

    /// <summary>Whether the request to skip the tutorial is pending.</summary>
    [Observable] public partial bool IsBlock { get; private set; }

    /// <summary>Whether the control can be clicked. Otherwise the overlay is invisible and blocks nothing.</summary>
    [Observable] public partial bool IsActive { get; private set; }

    public ViewModelCollection<MetaTutorialMaskViewModel, MetaTutorialMaskModel> MaskViewModels => maskViewModels;

    public void SkipMetaTutorialClickHandler()
    {
        // Lets only one request run at a time. After an error the flag is cleared, so that the
        // player can try again; after a success it stays set while the screen closes.
        if (IsBlock)
            return;
        IsBlock = true;
        // The subscription belongs to the model's CompositeDisposable, so a late answer does not
        // reach an overlay that has been disposed of.
        manager.SkipMetaTutorial().Subscribe(
            _ =>
            {
                CloseScreen();
                manager.Reset();
            },
            error =>
            {
                Log.Error("Unable to skip the lessons", error);
                IsBlock = false;
                uiManager.NonCriticalErrorNotification();
            }).AddTo(Model.CompositeDisposable);
    }

    /// <summary>Shows the overlay if the control can be clicked, and updates all positions, since control and window may have changed.</summary>
    public void Follow(LessonTarget target)
    {
        // The watchdog has to learn of the states in which the overlay is hidden too, so this
        // comes before the early return.
        watchdog.Target = target;
        IsActive = target == LessonTarget.Reachable;
        // While the overlay is inactive, this method leaves positions and masks as they were. They
        // are refreshed in the same call that makes it active again.
        if (!IsActive)
            return;
        Place();
        foreach (var mask in maskViewModels)
            mask.Measure();
    }

    protected override void OnInitialize()
    {
        Model.CompositeDisposable.Follow(Model, model => model.TargetUIPath, path =>
        {
            // An empty path means that the lookup failed or that the step has no control. Both end
            // as null, and Place then does nothing.
            TargetTransform = string.IsNullOrEmpty(path) ? null : elements.GetUIElementTransform(path);
            Place();
        });
        // Setting several properties in a row runs Place several times. That does no harm, since
        // it computes both positions from scratch.
        Model.WhenAny(model => model.HintAnchor, model => model.HintOffset).Subscribe(_ => Place()).AddTo(Model.CompositeDisposable);
        Model.WhenAny(model => model.FingerOffset, model => model.FingerDirectionType).Subscribe(_ => Place()).AddTo(Model.CompositeDisposable);
        // StartWith hands over the current values at once, so a hint that is already set does not
        // have to wait for a change.
        Model.WhenAny(model => model.HintText, model => model.HintDirectionType).StartWith((Model.HintText, Model.HintDirectionType))
            .Subscribe(hint => ShowHint(hint.Item1, hint.Item2)).AddTo(Model.CompositeDisposable);
        _isFiredSoundEvent = false;
        LoadFinger();
        // Has to come before the subscription below, which reads the first mask view model as soon
        // as the count is above zero.
        maskViewModels.Bind(Model.MaskModels);
        Model.AvailableMaskCount.Subscribe(count =>
        {
            // Only the first mask lets clicks through. A count of 0 gives no hole, 1 gives a hole
            // and nothing more to see, and 3 gives the same hole with HasMoreToSee set.
            MaskForRaycastHole = count == 0 ? null : maskViewModels[0].TargetTransform;
            HasMoreToSee = count > 1;
        }).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose()
    {
        // Withdraws the last reported state, which would otherwise remain in the watchdog after
        // the overlay is gone.
        watchdog.Target = LessonTarget.None;
        UnloadFinger();
        maskViewModels.Unbind();
    }

    /// <summary>
    /// Computes the world positions of hint and finger from the current place of the control.
    /// Without a live control, both keep their last values.
    /// </summary>
    private void Place()
    {
        if (!TargetTransform.IsAlive())
            return;
        // Vector2 is a value type, so the shift changes a copy and not the model. With an X of 20,
        // the anchor Right gives 520 and Left gives -480.
        var hint = Model.HintOffset;
        hint.X += Model.HintAnchor switch
        {
            MetaTutorialHintAnchor.Right => HintHorizontalOffset,
            MetaTutorialHintAnchor.Left => -HintHorizontalOffset,
            _ => 0f,
        };
        HintOffset = ToWorld(hint);
        // The finger is shifted against the direction in which it points, so that it points
        // towards the control. Right with an offset of (10, 0) gives (-90, -100).
        FingerOffset = ToWorld(Model.FingerOffset + Model.FingerDirectionType switch
        {
            MetaTutorialFingerDirectionType.Right => new Vector2(-FingerHorizontalOffset, FingerVerticalOffset),
            MetaTutorialFingerDirectionType.Left => new Vector2(FingerHorizontalOffset, FingerVerticalOffset),
            _ => Vector2.Zero,
        });

        // The offset is added before the conversion, so it scales and turns with the control. At a
        // world scale of 0.01, 500 units become 5.
        Vector3 ToWorld(Vector2 offset) => TargetTransform.Transform.TransformPoint(new Vector3(TargetTransform.Rect.Center + offset, 0f));
    }

    private void ShowHint(string? text, MetaTutorialHintDirectionType direction)
    {
        HintSkeletonAnimation = [];
        if (direction == MetaTutorialHintDirectionType.None || string.IsNullOrEmpty(text))
            return;
        // The empty value in between makes the group change even if the side stays the same, for
        // example when only the text is new.
        HintTextGroup = "";
        HintTextGroup = direction == MetaTutorialHintDirectionType.Right ? "RightBubble" : "LeftBubble";
        if (_isFiredSoundEvent)
            return;
        _isFiredSoundEvent = true;
        new GameViewEventInteractiveTutorialHintAppear().Publish();
    }

    private void LoadFinger()
    {
        // Gives back an earlier finger first, so that a repeated call does not leave one behind.
        UnloadFinger();
        _finger = StaticSkeltaSkeletonDescriptor.FromResourceId(FingerResourceId, isForUIs: true, 0.01f, fitInRect: false);
        // The result arrives through the callback, so the finger properties may still be empty
        // when this method returns.
        skeletons.Create(_finger, skeletons.GetNotifier(Model.CompositeDisposable).OnSuccess((ISkeltaSkeletonBuilderResult result) =>
        {
            FingerSkeletonBuilderResult = result;
            FingerSkeletonAnimation = FingerAnimations;
        }));
    }

    /// <summary>Releases the finger, even if it is still being created.</summary>
    private void UnloadFinger()
    {
        if (_finger is not null)
            skeletons.Release(_finger);
        _finger = null;
        // The property is cleared before the result is disposed of, so that nothing bound to it is
        // left with a disposed skeleton. A second call finds only nulls and does nothing.
        var result = FingerSkeletonBuilderResult;
        FingerSkeletonBuilderResult = null;
        result?.Dispose();
    }
}
