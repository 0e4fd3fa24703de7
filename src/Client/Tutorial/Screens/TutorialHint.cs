/*
 * Shows the hints of the tutorial: a talking figure with a text, texts beside the controls, and
 * the goal of collecting krobles. Show copies a hint into the model, and the view model follows
 * the side and the upper text to place the figure and to start its appearance. The other texts are
 * localized whenever they are read. The figure is loaded separately, so hints work before it
 * arrives or without it. A coroutine reveals the upper text after the figure, and its tag allows a
 * new hint or disposal to cancel it.
 */
using System.Globalization;
using System.Numerics;
using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Game.Client.UI.Models.Tutorial;
using Game.Client.Vellum.GameViewEvents.Tutorial.Interactive;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Tutorial;
using Game.Common.Helpers;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Skeletons;

namespace Game.Client.UI.Models.Tutorial
{
    /// <summary>The content of the hints. Texts are localization keys; empty ones are hidden.</summary>
    public sealed partial class TutorialHintModel(IRoomController roomController, ILogger log) : ModelBase<TutorialHintModel>(log)
    {
        [Observable] public partial bool IsTutorialGoalVisible { get; set; }

        /// <summary>
        /// Matters just while TutorialGoalCount is below 1, where it chooses between the two texts
        /// without a number.
        /// </summary>
        [Observable] public partial bool IsTutorialGoalReadyForComplete { get; set; }

        [Observable] public partial int TutorialGoalCount { get; set; }

        [Observable] public partial bool UpperHintOnRightSide { get; set; }

        [Observable] public partial string? SkeltaHintSkinName { get; set; }

        [Observable] public partial string? UpperHintText { get; set; }

        [Observable] public partial string? LeftStickHintText { get; set; }

        [Observable] public partial string? RightStickHintText { get; set; }

        [Observable] public partial string? RageStickHintText { get; set; }

        [Observable] public partial string? PerkStickHintText { get; set; }

        [Observable] public partial string? MiddleHintText { get; set; }

        [Observable] public partial string? HugeMiddleHint { get; set; }

        /// <summary>
        /// Read once on construction, like Level, so both belong to the room that was joined at
        /// that time.
        /// </summary>
        public IReadOnlyList<MapAnimationsDef.UIMapAnimationSettings> UiLevelAnimations { get; } = UiAnimations.Of(roomController);

        /// <summary>The part of the location id that identifies the arena.</summary>
        public int Level { get; } = LocationIdHelper.DecodeLocationId(roomController.Room?.LocationId ?? 0).StaticId;

        /// <summary>Shows a hint. The side is set before the text, so that the bubble appears in the right place.</summary>
        public void Show(HintShowContainer hint)
        {
            ArgumentNullException.ThrowIfNull(hint);
            // All values are overwritten, so a text that the new hint leaves null disappears, and
            // nothing remains of the previous hint.
            IsTutorialGoalVisible = hint.IsTutorialGoalVisible;
            IsTutorialGoalReadyForComplete = hint.IsTutorialGoalReadyForComplete;
            TutorialGoalCount = hint.TutorialGoalCount;
            UpperHintOnRightSide = hint.IsUpperHintOnRight;
            SkeltaHintSkinName = hint.UpperHintSkinName;
            UpperHintText = hint.UpperHint;
            LeftStickHintText = hint.LeftHint;
            RightStickHintText = hint.RightHint;
            RageStickHintText = hint.RageHint;
            PerkStickHintText = hint.PerkHint;
            MiddleHintText = hint.MiddleHint;
            HugeMiddleHint = hint.HugeMiddleHint;
        }
    }

    /// <summary>Finds the figures for the hints of a location.</summary>
    internal static class UiAnimations
    {
        /// <summary>
        /// Without a room the lookup uses location 0. A missing definition and a definition without
        /// animations both give an empty list, so callers needn't check for null.
        /// </summary>
        public static IReadOnlyList<MapAnimationsDef.UIMapAnimationSettings> Of(IRoomController roomController) =>
            BaseDataFacade.Instance.Location.TryGetMapAnimationsDef(roomController.Room?.LocationId ?? 0, out var animations)
                ? animations.UIAnimations ?? []
                : [];

        /// <summary>
        /// Takes the first animation with exactly this name, or returns null if there is none,
        /// which the callers log.
        /// </summary>
        public static StaticSkeltaSkeletonDescriptor? Describe(this IReadOnlyList<MapAnimationsDef.UIMapAnimationSettings> animations, string name) =>
            animations.FirstOrDefault(animation => animation.AnimationName == name) is { } hintAnimation
                ? StaticSkeltaSkeletonDescriptor.FromResourceId(hintAnimation.ResourceId, true, hintAnimation.Scale, false)
                : null;
    }
}

namespace Game.Client.Vellum.UI.ViewModels.Tutorial
{
    /// <summary>Shows a figure that talks to the player, texts beside the controls, and the number of krobles left to collect.</summary>
    public sealed partial class TutorialHintViewModel(
        TutorialHintModel model, ISkeltaSkeletonManager skeletonManager, ILocalizer localizer, ICoroutineManager coroutineManager, ILogger log)
        : ViewModelBase<TutorialHintModel, TutorialHintViewModel>(model, log)
    {
        private const string HintFigure = "tutorialhint";

        // The text appears after the figure, whose animation is played at double speed.
        private const float TextAppearDelay = 0.6f;
        private const float AnimationSpeedUp = 2f;

        private static readonly string[] HintAnimationCollection = ["appear", "idle"];

        /// <summary>
        /// Marks the coroutines of this view model, so that killing them leaves those of others
        /// running.
        /// </summary>
        private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
        /// <summary>
        /// Null until the first update, so that the first side is applied whether it is left or
        /// right.
        /// </summary>
        private bool? _side;
        /// <summary>
        /// The key of the hint that was last announced. It is kept while the hint is hidden, so
        /// showing the same hint again doesn't announce it twice.
        /// </summary>
        private string? _announcedHint;

        [Observable] public partial bool IsUpperHintVisible { get; private set; }

        /// <summary>Whether the text is visible. It appears a moment after the figure.</summary>
        [Observable] public partial bool IsUpperTextVisible { get; private set; }

        [Observable] public partial ISkeltaSkeletonBuilderResult? HintSkeltaSkeletonBuilderResult { get; private set; }

        [Observable] public partial string[]? HintAnimationSequence { get; private set; }

        [Observable] public partial Vector2 AnchorMin { get; private set; }

        [Observable] public partial Vector2 AnchorMax { get; private set; }

        [Observable] public partial Vector2 Pivot { get; private set; }

        [Observable] public partial Vector2 AnchoredPosition { get; private set; }

        [Observable] public partial Vector3 ImageScale { get; private set; } = Vector3.One;

        /// <summary>
        /// A count of 3 is formatted into the first text. A count of 0 gives the "DONE" text if the
        /// goal is ready for completion, and otherwise the "GRAVE" text. The keys are never blank,
        /// so Localize doesn't hand back null for a missing key here.
        /// </summary>
        public string TutorialGoalHint => Model.TutorialGoalCount >= 1
            ? string.Format(CultureInfo.InvariantCulture, Localize("TUTOR_COLLECT_KROBLES")!, Model.TutorialGoalCount)
            : Localize(Model.IsTutorialGoalReadyForComplete ? "TUTOR_COLLECT_KROBLES_DONE" : "TUTOR_COLLECT_KROBLES_GRAVE")!;

        public bool IsTutorialGoalVisible => Model.IsTutorialGoalVisible;

        public string SkeltaHintSkinName => Model.SkeltaHintSkinName ?? "";

        public string? UpperHintText => Localize(Model.UpperHintText);

        public string? LeftStickHintText => Localize(Model.LeftStickHintText);

        public string? RightStickHintText => Localize(Model.RightStickHintText);

        public string? RageStickHintText => Localize(Model.RageStickHintText);

        public string? PerkStickHintText => Localize(Model.PerkStickHintText);

        public string? MiddleHintText => Localize(Model.MiddleHintText);

        public string? HugeMiddleHint => Localize(Model.HugeMiddleHint);

        protected override void OnInitialize()
        {
            base.OnInitialize();
            // The figure may arrive after the first hint, since its creation reports back through
            // callbacks.
            LoadHintSkeltaAnimation();
            Model.CompositeDisposable.Follow(Model, model => model.UpperHintOnRightSide, UpdateUpperHintPosition);
            Model.CompositeDisposable.Follow(Model, model => model.UpperHintText, CheckUpperHintVisibility);
        }

        protected override void OnDispose()
        {
            base.OnDispose();
            // Comes before the figure is given back, so that a waiting ShowText can't change the
            // view model after disposal.
            coroutineManager.KillCoroutines(_coroutineTag);
            // There is no figure if its definition was missing, or if its creation failed or
            // hasn't finished.
            if (HintSkeltaSkeletonBuilderResult is not { } figure)
                return;
            // Cleared before the figure is disposed, so that the property doesn't expose a
            // disposed figure.
            HintSkeltaSkeletonBuilderResult = null;
            skeletonManager.Release(figure.Descriptor);
            figure.Dispose();
        }

        /// <summary>Returns a localized text. An arena can have a text of its own, whose key ends with the id of the arena.</summary>
        private string? Localize(string? key)
        {
            // Blank keys are returned unchanged, so that a hint without a text stays hidden and
            // nothing is looked up.
            if (string.IsNullOrWhiteSpace(key))
                return key;
            // On arena 3 the key "HINT" is first tried as "HINT_3". A result equal to the key
            // means that no such text exists, and then the plain "HINT" is used.
            var levelKey = string.Create(CultureInfo.InvariantCulture, $"{key}_{Model.Level}");
            return localizer.Localize(levelKey) is var text && text != levelKey ? text : localizer.Localize(key);
        }

        /// <summary>Loads the figure. The hints are shown even if that fails.</summary>
        private void LoadHintSkeltaAnimation()
        {
            if (Model.UiLevelAnimations.Describe(HintFigure) is not { } descriptor)
            {
                Log.Error($"Def of skelta animation wasn't found ({HintFigure})");
                return;
            }
            skeletonManager.Create(descriptor, skeletonManager.GetNotifier(Model.CompositeDisposable)
                .OnSuccess((ISkeltaSkeletonBuilderResult result) =>
                {
                    // The speed is set before the figure is published below. A result of another
                    // type, or one without an animation, is still shown, but at its own speed.
                    if (result is StaticSkeltaSkeletonUIBuilderResult { Animation: { } figure })
                        figure.TimeScale = AnimationSpeedUp;
                    HintSkeltaSkeletonBuilderResult = result;
                })
                .OnFail(() => Log.Error("Unable to create tutorial hint skelta")));
        }

        private void UpdateUpperHintPosition(bool isOnRight)
        {
            // Nothing needs to move while the side stays the same.
            if (_side == isOnRight)
                return;
            _side = isOnRight;
            var x = isOnRight ? 1f : 0f;
            // Anchors and pivot share one point, which pins the figure to a corner: (1, 1) on the
            // right and (0, 1) on the left.
            AnchorMin = AnchorMax = Pivot = new Vector2(x, 1f);
            // The sign of x depends on the side, so that the figure stands 100 units inwards from
            // its edge in both cases.
            AnchoredPosition = new Vector2(isOnRight ? -100f : 100f, -80f);
            // A negative x scale mirrors the picture on the left side, so that it faces the other
            // way.
            ImageScale = new Vector3(isOnRight ? 1f : -1f, 1f, 1f);
        }

        private void CheckUpperHintVisibility(string? hint)
        {
            // A text still waiting from the previous hint must be cancelled first, or it would
            // reveal the new text too early.
            coroutineManager.KillCoroutines(_coroutineTag);
            // Both are reset even if another hint follows at once, so that its text waits for the
            // delay again.
            IsUpperHintVisible = IsUpperTextVisible = false;
            if (string.IsNullOrWhiteSpace(hint))
                return;
            IsUpperHintVisible = true;
            coroutineManager.RunCoroutine(ShowText(), _coroutineTag);
            // Compares keys, not localized texts. A hint that returns after being hidden gets its
            // text and delay again, but neither restarts the animation nor publishes the event.
            if (_announcedHint == hint)
                return;
            _announcedHint = hint;
            // The sequence is the same array each time. Going through null makes the next
            // assignment a real change, so that the animation starts anew for each new hint.
            HintAnimationSequence = null;
            HintAnimationSequence = HintAnimationCollection;
            // Published last, when the figure is already visible and its animation has been
            // requested.
            new GameViewEventInteractiveTutorialHintAppear().Publish();
        }

        private IEnumerator<YieldData> ShowText()
        {
            // Waits 0.6 seconds before the text is shown. If the hint changes meanwhile, the
            // coroutine is killed here and the line below doesn't run.
            yield return TextAppearDelay;
            IsUpperTextVisible = true;
        }
    }
}
