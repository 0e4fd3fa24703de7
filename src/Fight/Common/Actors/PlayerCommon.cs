using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.PredictionDependent;
using Game.Common.Fight.PredictionDependent.State;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.Weapons.Client;

namespace Game.Common.Fight.Actors;

/// <summary>
/// A player on either side. The server moves it by the input that it receives. The client that controls the player has a second body, which it moves
/// ahead of the server.
/// </summary>
public abstract partial class PlayerCommon
    : TargetableActor, IPlayer, IAggrTarget, IPerkOwner, IPredictionDependent, IClientManagedLifetime
{
    public const float Radius = 0.3f;
    public const float SqrRadius = 0.09f;
    public const float PlayerTall = 1.3f;
    public const float MinDirectionSqrMagnitude = 0.0002f;

    /// <summary>Multiplies incoming damage while the player has the weakness effect.</summary>
    public const int WeaknessDamageMultiply = 2;

    public static readonly Vector2 Size = new(0.6f, 0.6f);

    private static readonly Vector2 ActiveBorderSize = new(14f, 7f);
    private static readonly Vector2 AggrBorderSize = new(12f, 6.25f);
    private static readonly Vector2 AggrBorderOffset = new(0f, -0.5f);

    // Each side sets only its own half of these.
    public IPhysicBody? ServerPhysicBody;
    public IPhysicBody? ClientPhysicBody;
    public PlayerMovementController? ServerMovementController;
    public PlayerMovementController? ClientMovementController;
    public PlayerState? ClientState;
    public IServerWeaponAdapter? ServerWeaponAdapter;

    /// <summary>Whether the server has teleported the player since the last update.</summary>
    protected bool wasTeleportedRecently;

    /// <summary>Whether the client resets the player in the next update in which the player is alive.</summary>
    protected bool needsClientReset = true;

    [Sync] public partial Timer ReSpawnTimer { get; set; }

    [Sync] public partial int Health { get; set; }

    [Sync] public partial PlayerGameState GameState { get; set; }

    /// <summary>Raised when health changes, with true for damage and false for healing.</summary>
    [Sync] public partial Signal<bool> ImpactHealthReceived { get; private set; }

    [Sync] public partial Signal<int> LastTeleportationFrameId { get; private set; }

    [Sync] public partial bool IsCollectorLead { get; set; }

    [Sync] public partial Vector2 StartPosition { get; set; }

    [Sync] public partial PlayerState? ServerState { get; set; }

    /// <summary>The krobles that the player carries.</summary>
    [Sync] public partial int Krobles { get; set; }

    [Sync] public partial Signal<KroblesCollectedParameters> KroblesCollected { get; private set; }

    /// <summary>The adapter of the player that this client controls. Null for all others.</summary>
    [Tracked] public partial ClientWeaponAdapterOwn? CurrentClientWeaponsAdapter { get; set; }

    /// <summary>The adapter of any player on a client.</summary>
    [Tracked] public partial BaseClientWeaponAdapter? ClientWeaponsAdapter { get; set; }

    [Tracked] public partial bool InLaunching { get; set; }

    public int ExtraMaxAggressiveEnemies { get; set; }

    public int ExtraMaxPassiveEnemies { get; set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public abstract ActorType ActorType { get; }

    public abstract BattleProfileCommon? ProfileCommon { get; }

    /// <summary>The state from which the player is drawn.</summary>
    public abstract PlayerState? CurrentStateToView { get; }

    public override Vector2 Position => ClientState?.Position ?? ServerPosition;

    public Vector2 ServerPosition => ServerState?.Position ?? Vector2.zero;

    /// <summary>The position from which a bot controls this player.</summary>
    public Vector2 PositionToBot => Position;

    public override bool IsEnabled => !IsDead && Enabled;

    public bool IsDisabled => !IsEnabled;

    public bool CannotAct => IsDisabled || this.IsAllActionsBlocked();

    public override float BodyRadius => Radius;

    public override float StatusEffectDurationMultiplier => ProfileCommon!.OthersPerkDuration;

    public int MaxHealth => ProfileCommon?.MaxHeath ?? 0;

    public byte PlayerNetId => ProfileCommon?.NetId ?? NetPlayerManager.UndefinedNetPlayerId;

    public byte NetPlayerOwnerNetId => PlayerNetId;

    public int Level => ProfileCommon!.Info!.Level;

    public bool IsAnyPerk => ProfileCommon?.Perks is { Count: > 0 };

    public CommonSettings CommonSettings => BaseDataFacade.Instance.CommonSettings;

    /// <summary>The area in which enemies stay active.</summary>
    public Rect ActiveBorder => Rect.FromCenterSize(ServerPosition, ActiveBorderSize);

    public Rect AggrBorder => Rect.FromCenterSize(ServerPosition + AggrBorderOffset, AggrBorderSize);

    /// <summary>The area in which spawn zones may create enemies.</summary>
    public Rect EnemySpawnBorder => Rect.FromCenterSize(ServerPosition, CommonSettings.EnemyBehaviour.EnemySpawnBorderSize);

    public Rect BodyRect => Rect.FromCenterSize(ServerPosition, Size);

    IBattleProfile? IPlayer.Profile => ProfileCommon as IBattleProfile;

    public IPlayerPerkEntity? this[int index] => ProfileCommon?.Perks is { } perks && index < perks.Count ? perks[index] : null;

    public abstract IRageModel? GetRageModel();

    public PlayerMovementController? GetMovementController(bool isClient) => isClient ? ClientMovementController : ServerMovementController;

    public IPhysicBody? GetPhysicBody(bool isClient) => isClient ? ClientPhysicBody : ServerPhysicBody;

    public NetPlayer GetOwnerNetPlayer() => Node.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerOwnerNetId);

    public virtual void OnStartClient()
    {
        var profile = ProfileCommon!;
        if (profile.IsEmbeddedBot)
        {
            ClientState = ServerState;
            ClientPhysicBody = ServerPhysicBody;
        }
        else if (profile.IsCurrent)
        {
            ClientState = new PlayerState();
            ClientPhysicBody = PhysicWorldAdapter.CreateCirclePhysicBody(this, Radius, ServerPosition, LogicalBodyTypes.PlayerClient);
        }
        else
        {
            return;
        }

        ClientMovementController = new PlayerMovementController(
            profile.Input!, ClientState, ServerState!, ClientPhysicBody!, profile.MoveSpeed, true, profile.IsEmbeddedBot);
    }

    public virtual void OnFinishClient()
    {
        ClientMovementController?.Dispose();
        ClientPhysicBody?.Dispose();
        ClientState = null;
        ClientPhysicBody = null;
    }

    /// <summary>Creates the adapters from which views read the player's weapons. Clients call it once for each player.</summary>
    public void ConnectClientsWeapons()
    {
        var profile = ProfileCommon!;
        if (profile.IsEmbeddedBot || profile.IsCurrent)
        {
            CurrentClientWeaponsAdapter = this.Create<ClientWeaponAdapterOwn>(adapter => adapter.Init(this));
            ClientWeaponsAdapter = CurrentClientWeaponsAdapter;
        }
        else
        {
            CurrentClientWeaponsAdapter = null;
            ClientWeaponsAdapter = this.Create<ClientWeaponAdapterOther>(adapter => adapter.Init(this));
        }
    }

    public void SharedUpdate(bool isClient)
    {
        // Reset first, so that a stick that is already held moves the player in this same step, from its new position.
        if (isClient)
        {
            if (needsClientReset && !IsDead)
                ResetOnClient();
            needsClientReset = IsDead;
        }
        UpdateWeapons(isClient);
        var canMove = !IsDead && this.IsEnabled(Capabilities.Movement);
        GetMovementController(isClient)?.Update(SyncFrame(isClient), canMove, wasTeleportedRecently);
        wasTeleportedRecently = false;
    }

    public void PhysicPredictionUpdate(bool isClient)
    {
        if (isClient || !ProfileCommon!.IsEmbeddedBot)
            GetPhysicBody(isClient)?.ForceSeparateBodyUpdate();
    }

    /// <summary>Returns the client's frame of this update. On the client, also notes to which of its frames the server's state belongs.</summary>
    private int SyncFrame(bool isClient)
    {
        var owner = GetOwnerNetPlayer();
        if (isClient)
        {
            ServerState!.FrameIdx = owner.LastSyncedFrameIdx;
            return Node.Container.CurrentFrameId;
        }
        return owner.LastSyncedFrameIdx = ProfileCommon!.Input!.FrameIdx;
    }

    private void ResetOnClient()
    {
        ClientState!.Reset();
        ClientPhysicBody!.IsEnabled = true;
        CurrentClientWeaponsAdapter?.ResetClip();
        // After a respawn this is the start position. For a client that joins late, it can be any position.
        ClientMovementController!.ForceSetPosition(ServerPosition);
    }

    private void UpdateWeapons(bool isClient)
    {
        var profile = ProfileCommon!;
        if (!isClient)
        {
            if (!profile.IsEmbeddedBot)
                ServerWeaponAdapter?.ClientCheckPlayerInputOnTick();
            return;
        }
        if (!profile.IsCurrent && !profile.IsEmbeddedBot)
            return;
        CurrentClientWeaponsAdapter?.WeaponClipController?.Update();
        CurrentClientWeaponsAdapter?.ClientCheckPlayerInputOnTick();
        if (profile.IsEmbeddedBot)
            ServerWeaponAdapter?.ClientCheckPlayerInputOnTick();
    }
}
