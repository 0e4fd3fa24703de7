/*
 * Tints the renderers of a scene object and its children through one shared property block. TurnOn
 * and TurnOff change the list of active tints, and ApplyWithMaxPriority then writes the colours of
 * the top one. Blink uses the same list for a limited time, which Update counts down.
 */
using Engine;
using Engine.Graphics;
using Engine.Rendering;

namespace KrobleView.Effects
{
    /// <summary>A tint for a whole figure. If several are active, the one with the highest priority is shown.</summary>
    public record struct EffectInfo(int Priority, Color Color, Color Black);

    /// <summary>Tints a figure, for example while it is frozen.</summary>
    /// <example><code>
    /// painting.TurnOn(ViewHelpers.GetNewFreezeEffectInfo());
    /// painting.Blink(hurt, waitSeconds: 0f, blinkSeconds: 0.06f);
    /// </code></example>
    public sealed class PaintingEffect : Component
    {
        private const int BasePriority = -1;

        private static readonly int ColorId = Shader.PropertyToId("_Color");
        private static readonly int BlackId = Shader.PropertyToId("_Black");

        private readonly MaterialPropertyBlock _block = new();
        /// <summary>
        /// Sorted by priority, so the last entry is the one shown. A priority holds one tint:
        /// freeze and sleep both use 0, so the later one replaces the other.
        /// </summary>
        private readonly SortedList<int, EffectInfo> _effects = [];
        private Renderer[] _renderers = [];
        private EffectInfo _blink;
        private float _blinkWait;
        private float _blinkRemaining;

        public void TurnOn(EffectInfo info)
        {
            _effects[info.Priority] = info;
            ApplyWithMaxPriority();
        }

        public void TurnOff(EffectInfo info)
        {
            _effects.Remove(info.Priority);
            ApplyWithMaxPriority();
        }

        /// <summary>Tints the figure for a moment. Replaces a blink in progress.</summary>
        public void Blink(EffectInfo info, float waitSeconds, float blinkSeconds)
        {
            // Must run before _blink is overwritten, since the old tint is removed by the priority
            // stored there.
            StopBlinking();
            _blink = info;
            _blinkWait = waitSeconds;
            _blinkRemaining = blinkSeconds;
            if (waitSeconds <= 0f)
                TurnOn(info);
        }

        public void ApplyWithMaxPriority()
        {
            if (_effects.Count == 0)
                return;
            var shown = _effects.GetValueAtIndex(_effects.Count - 1);
            _block.SetColor(ColorId, shown.Color);
            _block.SetColor(BlackId, shown.Black);
            foreach (var renderer in _renderers)
                renderer.SetPropertyBlock(_block);
        }

        protected override void Awake()
        {
            _renderers = [.. SceneObject.GetComponentsInChildren<Renderer>(includeInactive: true)];
            // Without this entry, turning off the last tint would leave the list empty, and the
            // renderers would keep its colours.
            _effects[BasePriority] = new EffectInfo(BasePriority, Color.White, default);
        }

        protected override void Update()
        {
            if (_blinkRemaining <= 0f)
                return;
            // The blink time starts to run in the frame after the wait has ended: at 0.02 s per
            // frame, a wait of 0.05 s ends in the third frame, and the fourth is the first to
            // count.
            if (_blinkWait > 0f)
            {
                _blinkWait -= Time.DeltaTime;
                if (_blinkWait <= 0f)
                    TurnOn(_blink);
                return;
            }
            _blinkRemaining -= Time.DeltaTime;
            if (_blinkRemaining <= 0f)
                TurnOff(_blink);
        }

        /// <summary>Removes all tints, since the figure may be reused.</summary>
        protected override void OnDisable()
        {
            // Also cancels a blink that is still waiting, which would otherwise go on when the
            // component is enabled again.
            _blinkRemaining = 0f;
            if (_effects.Count < 2)
                return;
            while (_effects.Count > 0 && _effects.GetKeyAtIndex(_effects.Count - 1) > BasePriority)
                _effects.RemoveAt(_effects.Count - 1);
            ApplyWithMaxPriority();
        }

        private void StopBlinking()
        {
            // While a blink is waiting, its tint isn't in the list yet, and TurnOff could remove
            // another one of the same priority.
            if (_blinkRemaining > 0f && _blinkWait <= 0f)
                TurnOff(_blink);
            _blinkRemaining = 0f;
        }
    }
}

namespace KrobleView.MatchView.Helpers
{
    public static partial class ViewHelpers
    {
        public static KrobleView.Effects.EffectInfo GetNewFreezeEffectInfo() => new(0, new Color(0.72f, 1f, 1f), new Color(0.07f, 0.26f, 0.62f));

        public static KrobleView.Effects.EffectInfo GetNewSleepEffectInfo() => new(0, new Color(0.61f, 0.8f, 1f), new Color(0.083f, 0.1f, 0.8f));
    }
}
