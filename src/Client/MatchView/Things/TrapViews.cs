/*
 * Draws the traps that lie on the floor of a match, either as an effect or as an animated figure,
 * and publishes their sound events. Each view owns one TrapSound and has to call Name, then Start,
 * and later End, which forgets the name. TrapView and SkeltaTrapView go through this once, while
 * EnemyTrapView repeats it whenever its entity dies and comes back. Both effect views build the id
 * of their effect with EnemyTrapView.GetEffectId.
 */
using System.Numerics;
using Engine;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using KrobleView.MatchView.Effects;
using KrobleView.Services;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>Shows a trap on the floor as an effect.</summary>
public sealed partial class TrapView : View<Trap>
{
    private readonly TrapSound _sound = new();
    private EffectPicture? _effect;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        var trap = Model!;
        Transform.LocalPosition = new Vector3(trap.Position.ToVellum(), 0f);
        _sound.Name(trap.TrapDef);
        // The size comes from the perk of the player who laid the trap.
        if (this.GetAll<Player>().Find(player => player.NetPlayerOwnerNetId == trap.TriggeredByNetId)?[0] is not { } perk)
        {
            // Without that player, or without an entry at index 0, there is no radius to draw, so
            // the view goes before it creates an effect or starts the loop.
            this.DestroySelf();
            return;
        }
        _effect = new EffectPicture(Resources, EnemyTrapView.GetEffectId(trap.TrapDef), Transform)
        {
            IsOthers = !PlayerTeamInfoService.IsTeammate(trap.TriggeredByNetId),
        };
        // The perk holds a radius, but the effect needs the full width: a radius of 1.5 is played
        // across 3.
        _effect.PlayAcross(perk.Radius * 2f);
        SceneObject.SetLayer(SortingLayer.Traps, SortingExtensions.MaxPuddleOrder);
        _sound.Start(Transform.Position);
    }

    public override void OnFinish()
    {
        // Read before the base class finishes the view, so that the sound doesn't depend on the
        // state of the transform afterwards.
        var position = Transform.Position;
        base.OnFinish();
        _sound.End(position);
    }
}

/// <summary>Shows a trap on the floor as an animated figure.</summary>
public sealed partial class SkeltaTrapView : SkeltaView<Trap>
{
    private const string FireTrapName = "FirePuddle";
    /// <summary>
    /// Added per update and not per second, so a figure is fully opaque after ten updates, whatever
    /// the frame rate.
    /// </summary>
    private const float FadeStep = 0.1f;

    private readonly TrapSound _sound = new();
    private float _alpha;
    /// <summary>
    /// Seconds until the view destroys itself, or null as long as the model exists.
    /// </summary>
    private float? _remaining;

    public override SortingLayer SortingLayer => SortingLayer.Traps;

    public override int InLayerOrder => Model!.TrapDef.Name == FireTrapName ? SortingExtensions.MaxPuddleOrder : 0;

    public override string SkeltaResourceId => "skeltas_traps_" + Model!.TrapDef.Name;

    public override void OnStart()
    {
        base.OnStart();
        var trap = Model!;
        Transform.LocalScale = new Vector3(trap.Scale.x, trap.Scale.y, 1f);
        Transform.Position = new Vector3(trap.Position.ToVellum(), 0f);
        AnimationController.PlayOnce("appear", 0);
        AnimationController.QueueAnimation("idle", 0, loop: true);
        AnimationController.SetAlpha(0f);
        _sound.Name(trap.TrapDef);
        _sound.Start(Transform.Position);
    }

    protected override void OnModelDestroyed()
    {
        _sound.End(Transform.Position);
        // The view outlives its model by the length of this animation. With 0.5 seconds and
        // updates of 0.2 seconds, the rest goes 0.3, 0.1, -0.1, and the third update destroys the
        // view. Without an animation the rest is 0, so the next update does it.
        _remaining = AnimationController.PlayOnce("disappear", 1, returnToSetupPose: false)?.Duration ?? 0f;
    }

    protected override void Update()
    {
        if (_remaining is { } remaining)
        {
            _remaining = remaining - Time.DeltaTime;
            if (_remaining <= 0f)
            {
                this.DestroySelf();
                return;
            }
        }
        if (_alpha >= 1f)
            return;
        _alpha = Math.Min(1f, _alpha + FadeStep);
        AnimationController.SetAlpha(_alpha);
    }
}

/// <summary>The view of a cloud that hurts enemies. The entity is pooled, so it reappears where the next cloud is left.</summary>
public sealed partial class EnemyTrapView : View<EnemyTrap>
{
    private readonly TrapSound _sound = new();
    private EffectPicture? _effect;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    /// <summary>
    /// Lowers the case independently of the system's language: "FirePuddle" becomes
    /// "fxs_prefabs_battle_firepuddle".
    /// </summary>
    internal static string GetEffectId(TrapDef trap) => "fxs_prefabs_battle_" + trap.Name.ToLowerInvariant();

    public override void OnStart()
    {
        base.OnStart();
        if (Model!.TrapDef is { } trap)
            _effect = new EffectPicture(Resources, GetEffectId(trap), Transform);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.Position).BindToValue(position => Transform.LocalPosition = new Vector3(position.ToVellum(), 0f));
        // A missing model counts as gone, so SetGone can rely on the model when it gets false.
        context.For(this).On(view => view.Model == null || view.Model.IsDead).BindToValue(SetGone);
        context.For(this).On(view => view.Model!.AoeSize).BindToValue(size => _effect?.PlayAcross(size));
    }

    public override void OnFinish()
    {
        var position = Transform.Position;
        base.OnFinish();
        _sound.End(position);
    }

    /// <summary>
    /// Starts and ends each life of the pooled entity. The scene object is only hidden in between,
    /// and the effect from OnStart is used again, so everything that can differ in the next life
    /// has to be set here: owner, size, sound name and position.
    /// </summary>
    private void SetGone(bool isGone)
    {
        SceneObject.SetActive(!isGone);
        if (isGone)
        {
            _sound.End(Transform.Position);
            return;
        }
        // Only a cloud of a teammate isn't marked as someone else's. If the owner isn't a player,
        // the id isn't looked up at all.
        if (_effect is not null && Model!.Descriptor is { } descriptor)
            _effect.IsOthers = descriptor.OwnerType != ActorType.Player || !PlayerTeamInfoService.IsTeammate(descriptor.OwnerId);
        _effect?.PlayAcross(Model!.AoeSize);
        if (Model!.TrapDef is { } trap)
        {
            _sound.Name(trap);
            // Uses the model's position, because the rule that moves the transform may not have
            // run yet.
            _sound.Start(new Vector3(Model.Position.ToVellum(), 0f));
        }
    }
}

/// <summary>The sounds of a trap: one that repeats while it is there, and one when it disappears.</summary>
internal sealed class TrapSound
{
    private string? _name;

    public void Name(TrapDef trap) => _name = trap.Name == "FreezePuddle" ? "FrostPuddle" : trap.Name;

    public void Start(Vector3 position)
    {
        // The object itself is the key of the loop, by which End stops it again.
        new GameViewEventInteractiveObjectLoop(_name + "/Appear", position, this).Publish();
    }

    /// <summary>
    /// Does nothing without a name, so a second call, such as OnFinish after SetGone, doesn't
    /// repeat the disappearing sound. Name has to be called again before the next Start.
    /// </summary>
    public void End(Vector3 position)
    {
        if (_name is null)
            return;
        new GameViewEventInteractiveObjectLoop(this).Publish();
        new GameViewEventInteractiveObjectSingle(_name + "/Disappear", position).Publish();
        _name = null;
    }
}
