/*
 * Turns changes in the player's status effects into what is seen on the figure and, for the
 * current player, into a HUD message. ShowStatusEffects receives each change from the binding in
 * Rules and picks a display by type: a skeleton sign, an animation state, a flag on the animator,
 * the shield bubble or a particle effect. Signs and the bubble are created on first use and kept
 * in fields for the next time, while particle views are handed back to EffectViewProvider when
 * they end. Animation states wait until the player is enabled; Enable then calls
 * ShowAnimationStates to catch up.
 */
using System.Numerics;
using Client.Hud.Messages;
using Engine;
using Game.Common.Definitions.Models;
using Game.Common.Entities;
using Game.Common.Fight.StatusEffectsSystem;
using KrobleView.Animations.Interfaces;
using KrobleView.MatchView.Effects;
using Screens.Events;

namespace KrobleView.MatchView;

/// <content>Shows the status effects of a player.</content>
public sealed partial class PlayerView
{
    /// <summary>
    /// The flag and bait offsets are relative to the wrapper made in CreateStatusEffectView, the
    /// shield offset to the player's own transform.
    /// </summary>
    private static readonly Vector3 FlagOffset = new(0f, 0.05f, 0f);
    private static readonly Vector3 BaitOffset = new(0.2f, 0f, 0f);
    private static readonly Vector3 ShieldOffset = new(0f, 0.5f, 0f);

    /// <summary>
    /// Holds only the particle effects now shown. An entry is dropped together with its
    /// EndParticleEffect call, so no ended view is reused from here.
    /// </summary>
    private readonly Dictionary<StatusEffectType, ParticlesPoolableEffectView> _particlesEffectViews = [];
    private PlayerShieldEffectView? _shieldEffectView;
    private EffectView? _baitEffectView;
    private EffectView? _flagOwnerEffectView;

    private void ShowStatusEffects(CollectionEvent change)
    {
        // Changes that don't concern one keyed item are dropped here, and so is everything while
        // there is no animator, which the bait sign and the ink flag below use without another
        // check.
        if (change is not ItemEvent { Key: StatusEffectType type, EventType: var happened } item || _playerAnimatorController is null)
            return;
        var effect = (IBaseStatusEffect)item.Item!;
        // Other item events need no reaction: a shield that is prolonged is noticed by the bubble
        // itself, which watches its SafetyTimer.
        if (happened is not (ItemEventType.Added or ItemEventType.Removed))
            return;
        var isOn = happened == ItemEventType.Added;
        if (isOn && IsCurrent)
            ShowHudMessage(type);
        switch (type)
        {
            case StatusEffectType.Bait:
                ToggleStatusEffectView(isOn, ref _baitEffectView, type);
                break;
            case StatusEffectType.FlagOwner:
                ToggleStatusEffectView(isOn, ref _flagOwnerEffectView, type);
                break;
            case StatusEffectType.Freeze:
                ToggleAnimationStateByEffect(isOn, PlayerAnimationStateCode.Frozen);
                break;
            case StatusEffectType.Sleep:
                ToggleAnimationStateByEffect(isOn, PlayerAnimationStateCode.Sleep);
                break;
            case StatusEffectType.Ink:
                _playerAnimatorController.IsShitEffectActive = isOn;
                break;
            case StatusEffectType.Shield:
                ToggleShieldEffectView(isOn, effect);
                break;
            case StatusEffectType.ShieldAfterTeleport:
                ToggleParticleEffectView(type, "fxs_prefabs_battle_fxteleportperkshield", isOn);
                break;
            // The resource name comes from the enum name, so NetTrap gives
            // "fxs_prefabs_battle_nettrap". Renaming one of these members changes which resource
            // is requested.
            case StatusEffectType.NetTrap or StatusEffectType.Weaknesses or StatusEffectType.Vigour:
                ToggleParticleEffectView(type, "fxs_prefabs_battle_" + type.ToString().ToLowerInvariant(), isOn);
                break;
        }
    }

    /// <summary>
    /// A type not listed here is announced as a debuff, so a new harmless effect needs its own
    /// case.
    /// </summary>
    private static void ShowHudMessage(StatusEffectType type)
    {
        switch (type)
        {
            case StatusEffectType.Vigour:
                GameEventMainHUDMessage.FromStatusEffectBuff(type).Publish();
                break;
            case StatusEffectType.Shield or StatusEffectType.ShieldAfterTeleport or StatusEffectType.Mark or StatusEffectType.FlagOwner:
                break;
            default:
                GameEventMainHUDMessage.FromStatusEffectDebuff(type).Publish();
                break;
        }
    }

    /// <summary>
    /// The view is passed by reference so that the one created on first use lands in the caller's
    /// field. On removal a living player's sign plays its disappearance, but with a dead or missing
    /// model it is cut off at once. An effect that was never shown has no view, and its removal
    /// does nothing.
    /// </summary>
    private void ToggleStatusEffectView(bool isOn, ref EffectView? view, StatusEffectType type)
    {
        if (isOn)
            (view ??= CreateStatusEffectView(type)).Appear();
        else if (Model is { IsDead: false })
            view?.Disappear();
        else
            view?.ForceDisable();
    }

    private EffectView CreateStatusEffectView(StatusEffectType type)
    {
        var sign = this.Create<EffectView>(view => view.EffectName = type.ToString().ToLowerInvariant());
        var isBait = type == StatusEffectType.Bait;
        // The wrapper takes the placement that comes from the player or the bone, so the sign
        // keeps its own offset and rotation inside it.
        var wrapper = new SceneObject(isBait ? "bait_effect_wrapper" : "flag_effect_wrapper");
        wrapper.Transform.SetParent(Transform, keepWorld: false);
        sign.Transform.SetParent(wrapper.Transform, keepWorld: false);
        sign.Transform.LocalPosition = isBait ? BaitOffset : FlagOffset;
        sign.SkeletonAnimation!.SceneObject.SetLayer(SortingLayer.Main, 0);
        if (!isBait)
            return sign;
        sign.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2f);
        _playerAnimatorController!.FollowTheBone(wrapper, "head");
        return sign;
    }

    private void ToggleShieldEffectView(bool isOn, IBaseStatusEffect effect)
    {
        // No burst is started here, because the bubble has already timed its own to finish with
        // the shield.
        if (!isOn)
        {
            _shieldEffectView?.ForceDisable();
            return;
        }
        if (_shieldEffectView is null)
        {
            _shieldEffectView = this.Create<PlayerShieldEffectView>();
            _shieldEffectView.Transform.SetParent(Transform, keepWorld: false);
            _shieldEffectView.Transform.LocalPosition = ShieldOffset;
            // Drawn in front of the player.
            _shieldEffectView.SkeletonAnimation!.SceneObject.SetLayer(SortingLayer.Main, 1);
        }
        (_shieldEffectView.ShieldEffectDuration, _shieldEffectView.SafetyTimer) = (effect.Duration, effect.DestroyTimer);
        // Appear reads the duration and timer, so both are set first, also on a reused bubble. A
        // duration of 60 ticks starts the burst after 60 - 18 = 42; one below 18 throws.
        _shieldEffectView.Appear();
    }

    private void ToggleParticleEffectView(StatusEffectType type, string effectResourceId, bool isOn)
    {
        if (_particlesEffectViews.TryGetValue(type, out var shown))
        {
            // The same effect added again keeps running instead of restarting.
            if (isOn && shown.ViewResourceId == effectResourceId)
                return;
            EffectViewProvider.EndParticleEffect(shown, Graphics);
            _particlesEffectViews.Remove(type);
        }
        if (isOn)
            _particlesEffectViews[type] = EffectViewProvider.GetParticleEffect(Vector2.Zero, Graphics, effectResourceId);
    }

    private void EndParticleEffects()
    {
        foreach (var effect in _particlesEffectViews.Values)
            EffectViewProvider.EndParticleEffect(effect, Graphics);
        // A removal event that arrives later for one of these types finds no entry and does
        // nothing.
        _particlesEffectViews.Clear();
    }

    /// <summary>Starts or ends the animation of an effect. When one ends, another active one is shown. Ignored while the player is dead.</summary>
    private void ToggleAnimationStateByEffect(bool isOn, PlayerAnimationStateCode state)
    {
        if (!IsEnabled || _playerAnimatorController is not { } animator)
            return;
        // An ending effect resets the animation only if its own state is the one shown; if Sleep
        // ends while Frozen is showing, nothing changes.
        if (isOn)
        {
            animator.SetState(state);
        }
        else if (animator.CurrentStateCode == state)
        {
            animator.SetState(PlayerAnimationStateCode.Default);
            // The player may still be frozen after waking up.
            ShowAnimationStates();
        }
    }

    /// <summary>Shows the active freeze or sleep effect, which may have begun before the player appeared.</summary>
    private void ShowAnimationStates()
    {
        if (Model?.StatusEffectHolderBase?.StatusEffects is not { } effects)
            return;
        if (effects.ContainsKey(StatusEffectType.Freeze))
            ToggleAnimationStateByEffect(isOn: true, PlayerAnimationStateCode.Frozen);
        // Checked last, so Sleep is the state that remains when both effects are active.
        if (effects.ContainsKey(StatusEffectType.Sleep))
            ToggleAnimationStateByEffect(isOn: true, PlayerAnimationStateCode.Sleep);
    }

    private void PlayParticleEffectOnce(string resourceId) =>
        EffectViewProvider.CreateParticleExplosionEffect(Vector2.Zero, 1f, resourceId, Graphics);
}
