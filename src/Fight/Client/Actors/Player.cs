using Game.Client.Fight.DebugDrawing;
using Game.Client.Fight.StatusEffectsSystem;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PredictionDependent.State;
using Game.Common.Fight.WeaponSystem;

namespace Game.Client.Fight.Actors;

/// <summary>Tells which participant this client controls. In a replay it is the observer.</summary>
public interface IClientStaticState
{
    byte ControlledPlayerNetId { get; }
}

public sealed class ClientStaticState(byte controlledPlayerNetId) : IClientStaticState
{
    public const byte ObserverNetId = NetPlayerManager.ObserverNetPlayerId;

    public byte ControlledPlayerNetId { get; } = controlledPlayerNetId;
}

/// <summary>The receiving end of a krobles transfer.</summary>
public interface IKroblesReceiver : IEntity
{
    bool CanReceiveKrobles { get; }

    Vector2 Position { get; }
}

/// <summary>The sending end of a krobles transfer.</summary>
public interface IKroblesSender : IEntity
{
    bool CanSendKrobles { get; }

    Vector2 Position { get; }
}

[ClientSyncedEntity(EntityTypeCode.Player)]
public sealed partial class Player : PlayerCommon, IKroblesReceiver, IKroblesSender, IUniversalImpactApi, IDebugDrawable, IListener
{
    private static readonly Color ServerColor = Color.Lerp(Color.orange, Color.red, 0.5f);

    public IClientStaticState ClientStaticState { get; set; } = null!;

    [Sync] public partial BattleProfile? Profile { get; set; }

    public override ActorType ActorType => ActorType.Player;

    public override BattleProfileCommon? ProfileCommon => Profile;

    /// <summary>The predicted state for the player that this client controls, the server's state for all others.</summary>
    public override PlayerState? CurrentStateToView =>
        PlayerNetId == ClientStaticState.ControlledPlayerNetId ? ClientState : ServerState;

    public StatusEffectHolder? StatusEffectHolder => (StatusEffectHolder?)StatusEffectHolderBase;

    bool IKroblesReceiver.CanReceiveKrobles => !IsDead;

    bool IKroblesSender.CanSendKrobles => !IsDead;

    Vector2 IKroblesReceiver.Position => ServerPosition;

    Vector2 IKroblesSender.Position => ServerPosition;

    Vector2 IUniversalImpactApi.Position => ServerPosition;

    float IUniversalImpactApi.Radius => Radius;

    bool IUniversalImpactApi.CanReceiveDamage => !IsDead;

    public override IRageModel? GetRageModel() => Profile?.RageModel;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // A player who can't move jumps to the new position at once. One who can is corrected by the usual comparison with the server's state.
        context.For(this).On(player => player.LastTeleportationFrameId).Called(_ => wasTeleportedRecently = true);
        // After a stall of the connection, the death and the respawn are applied in one step, so that no update finds the player dead.
        context.For(this).On(player => player.IsDead).BindToValue(isDead =>
        {
            if (!isDead)
                return;
            needsClientReset = true;
            if (Profile?.IsCurrent == true)
                Profile.Input?.Clear();
        });
    }

    public void Draw(IDebugDrawer drawer)
    {
        ArgumentNullException.ThrowIfNull(drawer);
        if (CurrentStateToView is not { } state)
            return;
        drawer.DrawCircle(ServerColor, ServerPosition, Radius);
        drawer.DrawCircle(Color.orange, state.Position, Radius);
        drawer.DrawRect(Color.red, ActiveBorder);
        drawer.DrawRect(Color.black, AggrBorder);
        drawer.DrawRect(Color.cyan, EnemySpawnBorder);
        if (CommonSettings is not { } settings)
            return;
        drawer.DrawCircle(Color.black, state.Position, settings.Aggr.PlayerAggressionRadius);
        drawer.DrawCircle(
            Color.red, state.Position + state.Direction * settings.HammerWeapon.DistanceToCenter, settings.HammerWeapon.Radius);
    }

    void IUniversalImpactApi.Impact(IImpactData data) => throw new NotImplementedException("Should never be called.");
}
