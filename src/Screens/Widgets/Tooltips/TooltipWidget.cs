using System.Numerics;
using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents.Tooltip;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Screens.Widgets.Tooltips
{
    /// <summary>The side of a tooltip with the arrow, which points to the explained object.</summary>
    public enum ArrowPosition
    {
        Top = 0,
        Down = 1,
        Left = 2,
        Right = 3,
    }

    /// <summary>A tooltip that closes when the player presses anywhere: "Click -> @Why.ShowTooltip" opens the one called Why.</summary>
    public sealed class TooltipWidget : UITankoBaseWithInject
    {
        private ITooltipManager? _tooltipManager;
        private bool _playingAnimation;
        private float _time;

        /// <summary>Whether the tooltip can be opened.</summary>
        public bool IsEnable { get; set; } = true;

        public SceneObject? Content { get; set; }

        /// <summary>The arrow objects, which are named like the values of <see cref="Tooltips.ArrowPosition"/>.</summary>
        public IReadOnlyList<SceneObject> Arrows { get; set; } = [];

        public ArrowPosition ArrowPosition { get; set; } = ArrowPosition.Down;

        public Vector3 ShownStateScale { get; set; } = Vector3.One;

        public Vector3 HiddenStateScale { get; set; }

        public float AnimationDuration { get; set; } = 0.15f;

        public Ease AnimationEase { get; set; } = Ease.EaseInOutSine;

        /// <summary>Whether the tooltip is open: from the end of its opening animation to the end of its closing animation.</summary>
        [Authored(false)]
        public bool IsVisible { get; private set; }

        [TankoInject]
        public void Constructor(ITooltipManager tooltipManager) => _tooltipManager = tooltipManager;

        public void ShowTooltip() => _tooltipManager?.RequestAppear(this);

        public void Show()
        {
            if (!IsEnable || IsVisible || _playingAnimation)
                return;
            Content?.SetActive(true);
            KeepInWindow();
            Animate(0f);
            new GameViewEventTooltip().Publish();
        }

        public void Hide()
        {
            if (IsVisible && !_playingAnimation)
                Animate(0f);
        }

        public void ForceClose()
        {
            (IsVisible, _playingAnimation) = (false, false);
            Content?.SetActive(false);
            _tooltipManager?.OnTooltipHidden(this);
        }

        protected override void VellumAwake()
        {
            if (_tooltipManager is null)
            {
                var log = LogManager.GetLogger<TooltipWidget>();
                log.Warn("DI inject wasn't complete");
                _tooltipManager = SceneObject.GetComponentInParent<TooltipManagerHolderComponent>()?.TooltipManager;
                if (_tooltipManager is null)
                    log.Warn("TooltipManager wasn't found in parents");
            }
            Content?.SetActive(false);
            foreach (var arrow in Arrows)
                arrow.SetActive(arrow.Name == ArrowPosition.ToString());
            // The pivot is at the arrow, from where the tooltip grows. Its rectangle stays where it is.
            var (min, max) = (RectTransform.OffsetMin, RectTransform.OffsetMax);
            RectTransform.Pivot = ArrowPosition switch
            {
                ArrowPosition.Top => new Vector2(0.5f, 1f),
                ArrowPosition.Left => new Vector2(0f, 0.5f),
                ArrowPosition.Right => new Vector2(1f, 0.5f),
                _ => new Vector2(0.5f, 0f),
            };
            RectTransform.SetOffsets(min, max);
        }

        protected override void Update()
        {
            if (_playingAnimation)
                Animate(_time + Time.UnscaledDeltaTime);
            if (EventSystem.Current is { WasPressedAnywhere: true })
                Hide();
        }

        // While it is disabled, no update would end its animation.
        protected override void OnDisable() => ForceClose();

        protected override void VellumDestroy() => _tooltipManager?.OnTooltipHidden(this);

        /// <summary>Moves the tooltip into the window if the explained object is close to the edge. The arrow stays where it is.</summary>
        private void KeepInWindow()
        {
            if (ArrowPosition is not (ArrowPosition.Top or ArrowPosition.Down)
                || SceneObject.GetComponentInParent<Canvas>() is not { } canvas || Transform.Parent?.Rect is not { Size.X: > 0f } parent)
                return;
            LayoutGroup.SettleAll();
            RectTransform.Displacement = default;
            var (window, unit) = (canvas.Transform.Rect!.WorldArea, parent.WorldArea.Width / parent.Size.X);
            var width = RectTransform.Size.X * ShownStateScale.X * unit;
            var left = Transform.Position.X - RectTransform.Pivot.X * width;
            var shift = (Math.Clamp(left, window.X, Math.Max(window.XMax - width, window.X)) - left) / unit;
            RectTransform.Displacement = new Vector2(shift, 0f);
            foreach (var arrow in Arrows)
                arrow.Transform.Rect!.Displacement = new Vector2(-shift / ShownStateScale.X, 0f);
        }

        private void Animate(float time)
        {
            (_time, _playingAnimation) = (time, time < AnimationDuration);
            var (from, to) = IsVisible ? (ShownStateScale, HiddenStateScale) : (HiddenStateScale, ShownStateScale);
            var progress = _playingAnimation ? Easing.Evaluate(AnimationEase, time / AnimationDuration) : 1f;
            Transform.LocalScale = from + (to - from) * progress;
            if (_playingAnimation)
                return;
            if (IsVisible)
                ForceClose();
            else
                IsVisible = true;
        }
    }
}

namespace Game.Client.Vellum.GameViewEvents.Tooltip
{
    public sealed class GameViewEventTooltip : IGameEvent;
}
