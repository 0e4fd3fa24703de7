/*
 * Gives an enemy its skin, its walking voice and the visible signs of its status effects. Changes
 * in the model's collection of status effects arrive in ShowStatusEffects, which starts or fades
 * particle views for burning and boosts, and tints and pauses the enemy for freezing. The particle
 * views are kept in fields, one for each kind, and EndEffects destroys them when the enemy leaves
 * the game. Freezing needs the painting component that OnStart sets up.
 */
using System.Numerics;
using Engine;
using Game.Client.Fight.StatusEffectsSystem.StatusEffects;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models;
using Game.Common.Entities;
using Game.Common.Fight.StatusEffectsSystem;
using KrobleView.Effects;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Helpers;
using Screens.Events;

namespace KrobleView.MatchView;

/// <content>The skin, the voice and the status effects of an enemy.</content>
public sealed partial class EnemyView
{
    // In milliseconds.
    private const int BurningFade = 5000;
    private const int BoostFade = 1000;

    private const string DefaultSkin = "default";

    private static readonly string[] Explosions = ["fxs_prefabs_battle_fxorangeexplosionvar1", "fxs_prefabs_battle_fxorangeexplosionvar2"];

    /// <summary>The explosions of enemies that blow up when they die, by name.</summary>
    private static readonly Dictionary<string, string> DeathExplosions = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Icecream"] = "fxs_prefabs_battle_fxblueexplosion",
        ["Beetle"] = "fxs_prefabs_battle_fxdronexp",
        // These deal damage at a larger distance than the beetle.
        ["Black"] = "fxs_prefabs_battle_fxblueexplosion",
        ["BlackFly"] = "fxs_prefabs_battle_fxblueexplosion",
        ["Creeper"] = "fxs_prefabs_battle_fxblueexplosion",
    };

    /// <summary>
    /// Shared by all views, so that turning the tint off names the same effect as turning it on.
    /// </summary>
    private static readonly EffectInfo FreezeTint = ViewHelpers.GetNewFreezeEffectInfo();

    /// <summary>
    /// Null while the effect isn't shown. An effect that is fading out has already been let go.
    /// </summary>
    private ParticlesEffectView? _burning;
    private ParticlesEffectView? _boost;
    private ParticlesEffectView? _boostAboveHead;

    /// <summary>Chooses a skin, which stays the same for all enemies that the view shows.</summary>
    private void ChooseSkin()
    {
        // Only used if Setup passed no skins. The result is stored, so the skeleton is searched
        // once per view.
        if (_skins.Length == 0)
        {
            var names = SkeletonAnimation!.GetSkinNames([]);
            // The names "default", "red" and "blue" give "red". If there is only "default", that
            // is used.
            _skins = [names.FirstOrDefault(static name => !name.Equals(DefaultSkin, StringComparison.OrdinalIgnoreCase)) ?? DefaultSkin];
        }
        SkeletonAnimation!.SetSkin(Rnd.GetAny(_skins));
        SkeletonAnimation.SetSlotsToSetupPose();
    }

    /// <summary>
    /// The transform is only passed when the voice starts.
    /// </summary>
    private void ToggleVoice(bool isOn) =>
        new GameViewEventEnemyVoice(EnemyViewDef.WalkSound, this, isOn, isOn ? Transform : null, IsKeyOff: false, Parameters: null).Publish();

    private void ShowStatusEffects(CollectionEvent change)
    {
        if (change is not ItemEvent { Key: StatusEffectType type, EventType: ItemEventType.Added or ItemEventType.Removed } item)
            return;
        var isOn = item.EventType == ItemEventType.Added;
        switch (type)
        {
            case StatusEffectType.FlamethrowerBurning:
                // Burning of another type shows nothing, and adding it lets bubbles that are
                // already shown fade out.
                var isSeen = item.Item is FlamethrowerBurningStatusEffect { BurningType: (byte)BurningStatusEffectViewType.Bubble };
                Toggle(ref _burning, isOn && isSeen, "fxs_prefabs_battle_fx_bubblesburn", BurningFade);
                break;
            case StatusEffectType.Boost:
                Toggle(ref _boost, isOn, "fxs_prefabs_battle_fx_enemyboost", BoostFade);
                Toggle(ref _boostAboveHead, isOn, "fxs_prefabs_battle_fx_enemyboostabovehead", BoostFade);
                _boostAboveHead?.SetPosition(new Vector3(0f, EnemyViewDef.BodyHeightForVfx, 0f));
                break;
            // Handles only the start of freezing. The removal falls through to the next case, so
            // the order of the two matters.
            case StatusEffectType.Freeze when isOn:
                _painting.TurnOn(FreezeTint);
                AnimationController.PauseAllAnimations();
                break;
            case StatusEffectType.Freeze:
                _painting.TurnOff(FreezeTint);
                AnimationController.ResumeAllAnimations();
                break;
        }
    }

    private void Toggle(ref ParticlesEffectView? effect, bool isOn, string resourceId, int fade)
    {
        if (!isOn)
        {
            // The field is cleared at once while the effect fades by itself, so a new one can
            // start in the meantime.
            effect?.DelayedDestroy();
            effect = null;
            return;
        }
        // If the status is added twice, the earlier effect is destroyed first, or nothing would
        // refer to it any more.
        End(ref effect);
        effect = this.Create<ParticlesEffectView>(view =>
        {
            view.EffectResourceId = resourceId;
            view.Model = Model;
            view.DestroyTimer = fade;
        });
        effect.SetParent(Transform);
    }

    /// <summary>
    /// Unlike a removed status, this ends the effects without a fade, since the enemy itself
    /// disappears.
    /// </summary>
    private void EndEffects()
    {
        End(ref _burning);
        End(ref _boost);
        End(ref _boostAboveHead);
    }

    private static void End(ref ParticlesEffectView? effect)
    {
        if (effect.IsAlive())
            effect!.DestroySelf();
        effect = null;
    }
}
