using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PhysicSystem;
using Game.Server.Fight.MatchLogic.Pickups;

namespace Game.Server.Fight.Actors.Activatables.Logic;

/// <summary>The effect of a state, either when the activator triggers or during the whole state.</summary>
public abstract class LogicBase : Entity
{
    public ActivatableState State { get; set; } = null!;

    protected ActivatableObject Owner => State.Owner;

    public virtual void Enable()
    {
    }

    public virtual void Activate()
    {
    }

    public virtual void Disable()
    {
    }

    /// <param name="radius">The maximum distance between the object and the edge of a target.</param>
    /// <param name="damage">The damage to each target.</param>
    /// <param name="types">The types of actors that are hit. Null means all.</param>
    /// <param name="sourceNetId">The net id of the player who has caused the damage.</param>
    protected void HitAround(float radius, int damage, List<ActorType>? types, byte sourceNetId)
    {
        IImpactData impact = new DamageImpactData(ActorType.Activatable, damage, State.Activator, sourceNetId, 0f);
        foreach (var target in this.Living<IUniversalImpactApi>())
        {
            if (target.CanReceiveDamage
                && types?.Contains(target.ActorType) != false
                && Vector2.Distance(target.Position, Owner.Position) - target.Radius < radius)
            {
                target.Impact(impact);
            }
        }
    }
}

/// <summary>Has no effect, except that the next state follows.</summary>
public sealed class LogicNextState : LogicBase;

public sealed class LogicPickupSpawn : LogicBase
{
    private const float DropRadius = 0.2f;

    public LogicConfigPickupSpawn Config { get; set; } = null!;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    public Rnd Rnd { get; set; } = null!;

    public override void Activate() =>
        PickupSpawnManager.OpenPickupTableInPoint(Config.PickupTypeId, Rnd.InsideRect(Config.SpawnArea), DropRadius);
}

/// <summary>One of the boxes in the arena contains the jackpot. When it is found, all others are opened too.</summary>
public sealed class LogicLotteryBox : LogicBase
{
    public LogicConfigLotteryBox Config { get; set; } = null!;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    public Rnd Rnd { get; set; } = null!;

    public override void Activate()
    {
        var others = this.GetAll<ActivatableObject>()
            .FindAll(box => box != Owner && box.ContainsTag(IdentityTag.LotteryBox) && !box.IsInLastState);
        // The fewer other boxes are closed, the higher the chance of this one.
        var jackpotIndex = Math.Min(others.Count, Config.JackpotDropRndWeights.Length - 1);
        var isJackpot = Rnd.GetWeighted(Config.JackpotDropRndWeights[..(jackpotIndex + 1)]) == jackpotIndex;
        PickupSpawnManager.OpenPickupTableInPoint(
            isJackpot ? Config.JackpotPickupTypeId : Config.ConsolationPrizePickupTypeId,
            Rnd.InsideRect(Rect.FromCenterSize(Owner.Position, Config.SpawnArea.size)),
            Config.DropRadius);
        if (!isJackpot)
            return;
        foreach (var box in others)
        {
            while (!box.IsInLastState)
                box.NextState();
        }
    }
}

public sealed class LogicDamageOneHit : LogicBase
{
    public LogicConfigDamageOneHit Config { get; set; } = null!;

    public override void Activate() => HitAround(Config.DamageRadius, Config.DamageAmount, Config.Types, State.Activator.ActivatedByNetId);
}

public sealed partial class LogicDamageOverTime : LogicBase, IListener
{
    [Tracked] public partial FightTickTimer Timer { get; set; }

    public LogicConfigDamageOverTime Config { get; set; } = null!;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(logic => logic.Timer.IsFinished).BindToValue(isFinished =>
        {
            if (!isFinished)
                return;
            HitAround(Config.DamageRadius, Config.DamageAmount, Config.Types, NetPlayerManager.UndefinedNetPlayerId);
            if (State.IsActive)
                Timer.Start(Config.DamageDelay);
        });
    }

    public override void Enable() => Timer.Start(Config.DamageDelay);

    public override void Disable() => Timer.Stop();
}

/// <summary>Gives krobles to the player who has activated the object.</summary>
public sealed class LogicCollectKrobles : LogicBase
{
    public LogicConfigCollectKrobles Config { get; set; } = null!;

    public override void Activate()
    {
        if (this.FindPlayer(State.Activator.ActivatedByNetId) is { CanReceiveKrobles: true } player)
            player.TransferKrobles(Config.Amount);
    }
}

/// <summary>An obstacle that exists as long as the state lasts.</summary>
public sealed class LogicCollider : LogicBase
{
    private IPhysicBody? _body;

    public LogicConfigCollider Config { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public override void Enable() => _body = PhysicWorldAdapter.CreateRectanglePhysicBody(
        this, Config.Size, Owner.Position + Config.CenterPosition, Config.Rotation, LogicalBodyTypes.ObstacleOnlyForBodies);

    public override void Disable()
    {
        _body?.Dispose();
        _body = null;
    }
}
