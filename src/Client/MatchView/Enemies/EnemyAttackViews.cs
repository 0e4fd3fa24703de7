/*
 * Draws an enemy's attack on the floor, either as skeletal animations or as a particle effect,
 * behind one interface. The provider looks at the view definition: skeleton figures come first,
 * then a named particle effect, and without either it returns null. The graphics hang under the
 * game root, not under the enemy, so the owner has to pass on the position as the enemy moves.
 * UpdateViewDef has to come before the play calls, which use the names, scales and times it
 * stores. Disable parks and hides the graphics for reuse, and Enable shows them again.
 */
using System.Numerics;
using Engine;
using Engine.Effects;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using KrobleView.Animations;
using Screens.Resources;
using Screens.Skeletons;

namespace KrobleView.MatchView.Effects.EnemyAttackViews;

/// <summary>Shows the range of an enemy's attack on the floor, and where it is aimed.</summary>
public interface IEnemyAttackView : IDisposable
{
    /// <summary>
    /// Without a model, or with one that has no settings, only the values of the view definition
    /// are taken over and the scale stays as it was.
    /// </summary>
    void UpdateViewDef(Enemy? sourceModel, EnemyViewDef viewDef);

    void UpdatePosition(Vector2 position);

    /// <summary>
    /// The duration is in seconds.
    /// </summary>
    void PlayAim(Vector2 direction, float duration);

    void PlayAttack();

    void PlayCounterAttack();

    void Enable();

    void Disable();
}

public interface IAttackViewProvider
{
    /// <summary>Returns null for enemies whose attack is only visible on their bodies.</summary>
    IEnemyAttackView? CreateEnemyAttackView(EnemyView attackOwner);
}

public sealed partial class AttackViewProviderEntity : Entity, ISingleton, IAttackViewProvider
{
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    public IResourcesLocator Resources { get; private set; } = null!;

    public ViewManager ViewManager { get; private set; } = null!;

    public IEnemyAttackView? CreateEnemyAttackView(EnemyView attackOwner)
    {
        ArgumentNullException.ThrowIfNull(attackOwner);
        var viewDef = attackOwner.EnemyViewDef;
        // One of the two skeletons is enough. The other is passed as null, which the view accepts.
        if (viewDef.HasAttackEffectSkelta || viewDef.HasAimEffectSkelta)
        {
            return new EnemyAttackSkeltaView(
                viewDef.HasAttackEffectSkelta ? Build("attack", attackOwner.AttackSortingLayer) : null,
                viewDef.HasAimEffectSkelta ? Build("aim", SortingLayer.Traps) : null);
        }
        if (string.IsNullOrWhiteSpace(viewDef.EnemyVfxAttack))
            return null;
        var effect = GraphicManager.CreateFxById(Resources, viewDef.EnemyVfxAttack);
        effect.SetParent(ViewManager.GameRoot);
        effect.SceneObject.SetLayer(attackOwner.AttackSortingLayer, 1);
        // Inactive children are searched too, since the effect may sit on an object that is
        // switched off.
        return this.Create<EnemyAttackParticleView>(view => view.Init(effect, effect.SceneObject.GetComponentInChildren<Effect>(includeInactive: true)));

        ViewFigure Build(string effectName, SortingLayer layer)
        {
            // For a definition named "Beetle", the aim is loaded from
            // "skeltas_enemies_Beetle_aim".
            var figure = new ViewFigure(attackOwner, SkeltaSkeletonManager, $"skeltas_enemies_{viewDef.Name}_{effectName}", ViewFigure.CommonScale);
            // Not attached to the enemy, since its scale and flip must not affect what lies on the floor.
            figure.Transform.SetParent(ViewManager.GameRoot);
            figure.Transform.SceneObject.SetLayer(layer, 0);
            return figure;
        }
    }
}

/// <summary>An attack as skeletal animations. Some enemies only have one for the aim.</summary>
internal sealed class EnemyAttackSkeltaView(ViewFigure? attack, ViewFigure? aim) : IEnemyAttackView
{
    private const int Track = 1;

    private static readonly Vector3 Parking = new(100f);

    /// <summary>
    /// Null until UpdateViewDef is called. The play methods read it without a check and would throw
    /// before that.
    /// </summary>
    private EnemyViewDef? _viewDef;
    private float _attackDuration;

    /// <summary>
    /// The None controller stands in for a missing figure, so the play methods need no null checks.
    /// </summary>
    private SkeletonAnimationController Attack => attack?.Controller ?? SkeletonAnimationController.None;

    private SkeletonAnimationController Aim => aim?.Controller ?? SkeletonAnimationController.None;

    public void UpdateViewDef(Enemy? sourceModel, EnemyViewDef viewDef)
    {
        _viewDef = viewDef;
        if (sourceModel?.SettingsData is not { } settings)
            return;
        // Only the attack is scaled to the reach. The aim keeps its size.
        attack?.Transform.LocalScale = new Vector3(new Vector2(AttackReach.GetScale(viewDef, settings.GetRange() + settings.GetRadius())), 1f);
        // The cooldown is in milliseconds, while PlayOnce is given seconds.
        _attackDuration = settings.GetAttackCooldown() / 1000f;
    }

    public void UpdatePosition(Vector2 position)
    {
        attack?.Transform.Position = new Vector3(position, 0f);
        aim?.Transform.Position = new Vector3(position, 0f);
    }

    public void PlayAim(Vector2 direction, float duration)
    {
        // The attack figure is turned along with the aim, because PlayAttack sets no rotation of
        // its own.
        var rotation = direction.DirectionToRotation();
        attack?.Transform.Rotation = rotation;
        aim?.Transform.Rotation = rotation;
        // Fits the clip to the aiming time: a clip of 1.2 s with a duration of 0.6 s runs at time
        // scale 2. A duration of zero keeps the normal speed and avoids a division by zero.
        if (Aim.PlayOnce(_viewDef!.Animations.Attack, Track) is { } entry && duration > 0f)
            entry.TimeScale = entry.Duration / duration;
    }

    public void PlayAttack() => Attack.PlayOnce(_viewDef!.Animations.Attack, Track, _attackDuration, returnToSetupPose: false);

    /// <summary>
    /// The counterattack is the clip that the definition names for damage, played on the attack
    /// figure.
    /// </summary>
    public void PlayCounterAttack() => Attack.PlayOnce(_viewDef!.Animations.Damage, Track, returnToSetupPose: false);

    public void Enable()
    {
        attack?.Transform.SceneObject.SetActive(true);
        aim?.Transform.SceneObject.SetActive(true);
    }

    /// <summary>
    /// The animations are cleared as well as hidden, because Enable only activates the objects and
    /// would otherwise bring back the last attack.
    /// </summary>
    public void Disable()
    {
        Park(attack);
        Park(aim);

        static void Park(ViewFigure? figure)
        {
            if (figure is null)
                return;
            figure.Transform.Position = Parking;
            figure.Controller.ClearAllAnimations();
            figure.Controller.Reset();
            figure.Transform.SceneObject.SetActive(false);
        }
    }

    public void Dispose()
    {
        attack?.Dispose();
        aim?.Dispose();
    }
}

/// <summary>An attack as a particle effect, which starts when the attack hits.</summary>
public sealed partial class EnemyAttackParticleView : View, IEnemyAttackView
{
    private static readonly Vector3 Parking = new(100f);

    /// <summary>
    /// Null before Init and after Dispose. Calls that would change the graphics are then skipped.
    /// </summary>
    private Transform? _graphics;
    private Effect? _effect;
    private float _attackDelay;
    /// <summary>
    /// Seconds since PlayAttack, or null if no attack is waiting. Zero means that the wait has just
    /// begun.
    /// </summary>
    private float? _pending;

    internal void Init(Transform graphics, Effect? effect) => (_graphics, _effect) = (graphics, effect);

    public void UpdateViewDef(Enemy? sourceModel, EnemyViewDef viewDef)
    {
        ArgumentNullException.ThrowIfNull(viewDef);
        _attackDelay = viewDef.EnemyVfxAttackDelayMs / 1000f;
        if (sourceModel?.SettingsData is not { } settings)
            return;
        // For attacks in all directions, AoeEffectRadius is the width of the effect, not its radius.
        var scale = settings.GetAttackType() == EnemyAttackType.AoE && viewDef.AoeEffectRadius > 0f
            ? AttackReach.GetScale(viewDef, settings.GetRange()) * 2f
            : AttackReach.GetScale(viewDef, settings.GetRange() + settings.GetRadius());
        // With a range of 1.2, a radius of 0.5 and an AoeEffectRadius of 3, an AoE attack gets
        // (1.2 + 0.3) / 3 * 2 = 1. Other attacks get (1.2 + 0.5 + 0.3) / 3, about 0.67.
        _graphics?.LocalScale = new Vector3(scale, scale, 1f);
    }

    public void UpdatePosition(Vector2 position) => _graphics?.Position = new Vector3(position, 0f);

    public void PlayAim(Vector2 direction, float duration) =>
        throw new NotImplementedException("No case available at the moment for particle aim!");

    /// <summary>
    /// Only starts the clock, and Update plays the effect after the delay. A second call during the
    /// wait starts the wait again.
    /// </summary>
    public void PlayAttack() => _pending = 0f;

    /// <summary>
    /// Also the last step of a normal attack, called by Update. Clearing the wait first keeps the
    /// effect from being played again in the next frame.
    /// </summary>
    public void PlayCounterAttack()
    {
        _pending = null;
        _effect?.Play();
    }

    /// <summary>Clears the effect, which starts by itself when it is activated.</summary>
    public void Enable()
    {
        _graphics?.SceneObject.SetActive(true);
        _effect?.Clear();
    }

    public void Disable()
    {
        // An attack that is still waiting must not go off after the view has been hidden.
        _pending = null;
        _effect?.Clear();
        if (_graphics is null)
            return;
        _graphics.Position = Parking;
        _graphics.SceneObject.SetActive(false);
    }

    public void Dispose()
    {
        // The graphics are not children of this view, so they may have been destroyed before it.
        if (_graphics is { } graphics && graphics.SceneObject.IsAlive())
            graphics.SceneObject.Destroy();
        (_graphics, _effect) = (null, null);
    }

    protected override void Update()
    {
        if (_pending is not { } elapsed)
            return;
        // With a delay of 0.1 s and frames of 0.04 s, the effect plays in the third frame, at 0.12
        // s. A delay of zero plays it in the next Update.
        _pending = elapsed + Time.DeltaTime;
        if (_pending >= _attackDelay)
            PlayCounterAttack();
    }
}

/// <summary>
/// Converts a reach into a scale relative to the size at which the effect was made. A reach of 2.7
/// and an AoeEffectRadius of 1.5 give (2.7 + 0.3) / 1.5 = 2. Without a positive AoeEffectRadius the
/// scale is 1, which also avoids a division by zero.
/// </summary>
internal static class AttackReach
{
    // Attacks also hit players who are only partly in range.
    private const float PlayerRadius = 0.3f;

    /// <summary>Returns the scale of an attack's graphics for a range.</summary>
    public static float GetScale(EnemyViewDef viewDef, float reach) =>
        viewDef.AoeEffectRadius > 0f ? (reach + PlayerRadius) / viewDef.AoeEffectRadius : 1f;
}
