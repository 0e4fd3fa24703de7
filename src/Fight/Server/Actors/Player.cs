using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.PredictionDependent;
using Game.Common.Fight.PredictionDependent.State;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatsTracker;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight.Counters;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.PerkSystem;
using Game.Server.Fight.Pipes;
using Game.Server.Fight.StatusEffectsSystem;
using Game.Server.Fight.WeaponSystem;

namespace Game.Server.Fight.Actors;

/// <summary>
/// The player of a participant. It exists during the whole match, dead or alive. Users and bots control it in the same way, through the input in
/// its profile.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.Player)]
public sealed partial class Player : PlayerCommon, IKroblesReceiver, IKroblesSender, IUniversalImpactApi, IManagedLifetime, IListener
{
    private const int RespawnShieldTicks = 60;

    [Sync] public partial BattleProfile? Profile { get; set; }

    /// <summary>Raised before the player's state changes because of its death.</summary>
    [Tracked] public partial Signal<Player> PreDeath { get; private set; }

    [Tracked] public partial ActivityTracker ActivityTracker { get; set; }

    public IGameModeLogic GameModeLogic { get; set; } = null!;

    public IFightMatrix FightMatrix { get; set; } = null!;

    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    public IGameActivityCounter GameActivityCounter { get; set; } = null!;

    public IGameEntityStatsTracker GameEntityStatsTracker { get; set; } = null!;

    public IPerksLaunchSystem PerksLaunchSystem { get; set; } = null!;

    public IPerksAutoAimResolveSystem PerksAutoAimResolveSystem { get; set; } = null!;

    public override BattleProfileCommon? ProfileCommon => Profile;

    public override PlayerState? CurrentStateToView => (Profile?.IsCurrent == true ? ClientState : null) ?? ServerState;

    public override ActorType ActorType => ActorType.Player;

    public StatusEffectHolder StatusEffectHolder => (StatusEffectHolder)StatusEffectHolderBase!;

    public bool CanReceiveKrobles => !IsDead && CapacityLeft > 0;

    public bool CanReceiveFromActiveSenders => true;

    public float KrobleReceivingSpeed => ProfileCommon!.KrobleSpeed;

    public float SqrRadiusForActiveSenders => SqrRadius;

    /// <summary>The free capacity for krobles. Negative if the player was given more than fits.</summary>
    public int CapacityLeft => ProfileCommon!.KrobleCapacity - Krobles;

    public byte OwnerNetId => PlayerNetId;

    public bool CanSendKrobles => IsEnabled && Krobles > 0;

    public int KroblesAmount => Krobles;

    public bool CanReceiveDamage => !IsDead;

    // The match uses the server's position of the player, not the one that its client predicts.
    Vector2 IKroblesReceiver.Position => ServerPosition;

    Vector2 IKroblesSender.Position => ServerPosition;

    Vector2 IUniversalImpactApi.Position => ServerPosition;

    float IUniversalImpactApi.Radius => Radius;

    public override IRageModel? GetRageModel() => Profile?.RageModel;

    public void OnStart()
    {
        var profile = Profile!;
        ServerState = this.Create<PlayerState>();
        StatusEffectHolderBase = this.Create<StatusEffectHolder>();
        StatusEffectHolder.Target = this;
        StatusEffectHolder.AggrTarget = this;
        ServerPhysicBody = PhysicWorldAdapter.CreateCirclePhysicBody(this, Radius, ServerState.Position, LogicalBodyTypes.Player);
        ServerMovementController = new PlayerMovementController(
            profile.Input!, null, ServerState, ServerPhysicBody, profile.MoveSpeed, false, false);
        profile.RageModel!.MainWeapon!.ConnectPlayer(this);
        profile.RageModel.RageWeapon!.ConnectPlayer(this);
        ResetOnServer();
        Disable();
        ServerWeaponAdapter = new ServerWeaponAdapter(this, GameActivityCounter);
    }

    public void OnFinish()
    {
        ServerMovementController?.Dispose();
        ServerPhysicBody?.Dispose();
        ServerPhysicBody = null;
        StatusEffectHolder.DestroySelf();
        ServerState?.DestroySelf();
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(player => player.Profile!.Input!.PerkAxisState).BindToValue(OnPerkStick);
        context.For(this).On(player => player.ReSpawnTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                GameState = PlayerGameState.WaitingForSpawn;
        });
        context.For(this).On(player => player.Profile != null && player.Profile.State == ProfileState.NotInGame).BindToValue(hasLeft =>
        {
            if (hasLeft && Incarnation > 0)
                Kill(null);
        });
    }

    public void SpawnAt(Vector2 position)
    {
        StartPosition = position;
        GameState = PlayerGameState.Normal;
        IsDead = false;
        // Removes effects that were applied after the death. If one still counted as a damage block, the shield below would have no effect.
        StatusEffectHolder.ClearAllEffects();
        ResetOnServer();
        if (Incarnation > 0)
            StatusEffectHolder.ApplyStatusEffect(PlayerNetId, StatusEffectType.Shield, RespawnShieldTicks);
        Incarnation++;
    }

    /// <summary>Moves the player to a position at once, and notifies the clients, which show the teleport.</summary>
    public void ApplyTeleport(Vector2 newPosition)
    {
        ServerMovementController!.ForceSetPosition(newPosition);
        LastTeleportationFrameId.Call(ProfileCommon!.Input!.FrameIdx);
    }

    public void TransferKrobles(int amount) => Krobles += amount;

    public void SendKrobles(int amount) => Krobles -= amount;

    /// <summary>Removes krobles that a collector has loaded, and counts them as delivered by the player.</summary>
    public void TransferKroblePack(ICollector? collector, int kroblesCount)
    {
        KroblesCollected.Call(new KroblesCollectedParameters(this, collector?.Node.Id ?? 0, kroblesCount));
        Krobles -= kroblesCount;
        Profile!.Results!.TransferredKrobles += kroblesCount;
        GameActivityCounter.CountKroblesIntoCollector(this, kroblesCount);
    }

    protected override void OnDie()
    {
        Disable();
        InLaunching = false;
        foreach (var perk in Profile!.Perks)
            perk.Reset();
        // At least one tick: a timer that ends as soon as it starts wouldn't change its state, and the rule for the respawn wouldn't run.
        var delay = Math.Max(BaseDataFacade.Instance.PlayerDef.PlayerSpawnDelayMs, GlobalConfiguration.Shared.TickDurationMs);
        ReSpawnTimer.Start(TimeSpan.FromMilliseconds(delay));
    }

    private void ResetOnServer()
    {
        Health = MaxHealth;
        CurrentCapabilities = Capabilities.PlayerCapabilitySet;
        ServerState!.Reset();
        ServerPhysicBody!.IsEnabled = true;
        ServerMovementController!.ForceSetPosition(StartPosition);
        ServerWeaponAdapter?.Reset();
    }

    /// <summary>Removes the player from play until the next spawn.</summary>
    private void Disable()
    {
        IsDead = true;
        ServerPhysicBody!.IsEnabled = false;
        Profile?.Input?.Clear();
        StatusEffectHolder.ClearAllEffects();
        Profile?.RageModel?.MainWeapon?.ServerCancelActions();
        Profile?.RageModel?.RageWeapon?.ServerCancelActions();
    }

    private void OnPerkStick(InputAxisState state)
    {
        if (state == InputAxisState.AutoShoot)
        {
            PerksAutoAimResolveSystem.RegisterPlayer(this);
        }
        else if (state == InputAxisState.ManualShoot && this[0] is { } perk)
        {
            var axis = Profile!.Input!.PerkAxis;
            PerksLaunchSystem.LaunchPerk(
                this, this, perk.AimingType == AimingType.InPointRelease ? Position + axis * perk.Distance : axis);
        }
    }
}
