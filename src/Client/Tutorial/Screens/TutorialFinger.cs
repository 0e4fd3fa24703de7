/*
 * Shows players which control to use during the tutorial. The model's ActiveTooltip decides
 * everything: the view model derives from it which finger is visible and which tracks the joystick
 * plays. OnInitialize creates all the figures up front, so that a change of tooltip merely
 * switches visibility. Build records what it creates in a list, from which OnDispose gives the
 * figures back.
 */
using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Engine.Input;
using Game.Client.UI.Models.Tutorial;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Tutorial;
using Microsoft.Extensions.Logging;
using Screens.Skeletons;

namespace Game.Client.UI.Models.Tutorial
{
    public sealed partial class TutorialFingerModel(IRoomController roomController, ILogger log) : ModelBase<TutorialFingerModel>(log)
    {
        [Observable] public partial FingersTooltips ActiveTooltip { get; set; }

        /// <summary>
        /// Read once on construction, for the location of the room at that moment, so the room
        /// should be joined before the model is created.
        /// </summary>
        public IReadOnlyList<MapAnimationsDef.UIMapAnimationSettings> UiLevelAnimations { get; } = UiAnimations.Of(roomController);
    }
}

namespace Game.Client.Vellum.UI.ViewModels.Tutorial
{
    /// <summary>Shows an animation of which control to use, and how.</summary>
    public sealed partial class TutorialFingerViewModel(TutorialFingerModel model, ISkeltaSkeletonManager skeletonManager, ILogger log)
        : ViewModelBase<TutorialFingerModel, TutorialFingerViewModel>(model, log)
    {
        private const string Drag = "DragAnimation";
        private const string Tap = "TapAnimation";

        /// <summary>
        /// The track that the joystick plays after appearing. Hold has an entry here but no finger
        /// of its own, so it shows the joystick alone. A new tooltip needs an entry, or the
        /// joystick gets an empty track name.
        /// </summary>
        private static readonly Dictionary<FingersTooltips, string> JoystickTracks = new()
        {
            [FingersTooltips.Hold] = "Idle",
            [FingersTooltips.MoveTooltip] = "DragAnimationLeft",
            [FingersTooltips.AutoAttackTooltip] = Tap,
            [FingersTooltips.ManualAttackTooltip] = "DragAnimationRight",
            [FingersTooltips.PerkTooltip] = Tap,
            [FingersTooltips.RageTooltip] = Tap,
        };

        /// <summary>
        /// Holds just the figures that were really created, so OnDispose needs no check for failed
        /// ones.
        /// </summary>
        private readonly List<ISkeltaSkeletonBuilderResult> _figures = [];

        public string MoveTooltipTrackName => Drag;

        public string AutoAttackTooltipTrackName => Tap;

        public string ManualAttackTooltipTrackName => Drag;

        public string PerkTooltipTrackName => Tap;

        public string RageTooltipTrackName => Tap;

        /// <summary>
        /// This flag and the four below each compare with a different value, so at most one finger
        /// is visible. Hold and None hide all five.
        /// </summary>
        public bool IsMoveTooltipVisible => Model.ActiveTooltip == FingersTooltips.MoveTooltip;

        public bool IsAutoAttackTooltipVisible => Model.ActiveTooltip == FingersTooltips.AutoAttackTooltip;

        public bool IsManualAttackTooltipVisible => Model.ActiveTooltip == FingersTooltips.ManualAttackTooltip;

        public bool IsPerkTooltipVisible => Model.ActiveTooltip == FingersTooltips.PerkTooltip;

        public bool IsRageTooltipVisible => Model.ActiveTooltip == FingersTooltips.RageTooltip;

        [Observable] public partial ISkeltaSkeletonBuilderResult? MoveTooltipSkeletonBuilderResult { get; private set; }

        [Observable] public partial ISkeltaSkeletonBuilderResult? AutoAttackTooltipSkeletonBuilderResult { get; private set; }

        [Observable] public partial ISkeltaSkeletonBuilderResult? ManualAttackTooltipSkeletonBuilderResult { get; private set; }

        [Observable] public partial ISkeltaSkeletonBuilderResult? PerkTooltipSkeletonBuilderResult { get; private set; }

        [Observable] public partial ISkeltaSkeletonBuilderResult? RageTooltipSkeletonBuilderResult { get; private set; }

        [Observable] public partial ISkeltaSkeletonBuilderResult? JoystickSkeletonBuilderResult { get; private set; }

        /// <summary>
        /// Unlike the five flags above, this is also true for Hold.
        /// </summary>
        public bool IsJoystickTooltipVisible => Model.ActiveTooltip != FingersTooltips.None;

        /// <summary>Whether to show the stick, which exists only on touch screens.</summary>
        public bool IsStickShown => IsJoystickTooltipVisible && GameInput.HasTouchScreen;

        public bool IsTooltipVisible => IsJoystickTooltipVisible;

        /// <summary>
        /// MoveTooltip gives "Appear" and then "DragAnimationLeft". None has no entry and gives a
        /// single empty name.
        /// </summary>
        public string[] JoystickTooltipTrackNames => JoystickTracks.TryGetValue(Model.ActiveTooltip, out var track) ? ["Appear", track] : [""];

        protected override void OnInitialize()
        {
            base.OnInitialize();
            // The order must match the indices below. The aim animation is listed twice because
            // automatic and manual attack each get a figure of their own.
            string[] names = ["fingertooltipmove", "fingertooltipaim", "fingertooltipaim", "fingertooltipperk", "fingertooltipult", "tutorialjoystick"];
            var descriptors = Array.ConvertAll(names, Model.UiLevelAnimations.Describe);
            // One missing definition is enough to build nothing, and all six properties stay null.
            // A figure that fails later, in Build, leaves just its own property null.
            if (Array.Exists(descriptors, static descriptor => descriptor is null))
            {
                Log.Error("Def of finger tooltip skelta animation wasn't found");
                return;
            }
            MoveTooltipSkeletonBuilderResult = Build(descriptors[0]!);
            AutoAttackTooltipSkeletonBuilderResult = Build(descriptors[1]!);
            ManualAttackTooltipSkeletonBuilderResult = Build(descriptors[2]!);
            PerkTooltipSkeletonBuilderResult = Build(descriptors[3]!);
            RageTooltipSkeletonBuilderResult = Build(descriptors[4]!);
            JoystickSkeletonBuilderResult = Build(descriptors[5]!);
        }

        protected override void OnDispose()
        {
            base.OnDispose();
            foreach (var figure in _figures)
            {
                // Releases once per created figure, hence twice for the aim animation if both its
                // figures exist.
                skeletonManager.Release(figure.Descriptor);
                figure.Dispose();
            }
            // Emptied so that a repeated call wouldn't release the figures again.
            _figures.Clear();
        }

        /// <summary>Creates a figure, or returns null if it can't be created. The tutorial goes on without it.</summary>
        private ISkeltaSkeletonBuilderResult? Build(StaticSkeltaSkeletonDescriptor descriptor)
        {
            // The result is available at once, so the properties are set when OnInitialize
            // returns.
            if (!skeletonManager.TryCreateNow(descriptor, out var figure))
                return null;
            _figures.Add(figure);
            return figure;
        }
    }
}
