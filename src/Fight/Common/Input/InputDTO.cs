namespace Game.Common.Fight.Input;

/// <summary>A player's input in one tick. The client writes it, and the server moves the player and fires its weapons accordingly.</summary>
[ServerSyncedEntity(EntityTypeCode.Input)]
[ClientSyncedEntity(EntityTypeCode.Input)]
public sealed partial class InputDTO : Entity, INetController, IClientUpdatable
{
    private const int Digits = 2;

    /// <summary>The client's frame in which the input was made.</summary>
    [Sync] public partial int FrameIdx { get; set; }

    [Sync] public partial byte OwnerId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    /// <summary>A unit vector or zero.</summary>
    [Sync] public partial Vector2 WalkAxis { get; set; }

    [Sync] public partial Vector2 PerkAxis { get; set; }

    /// <summary>The direction of the attack. For weapons that throw at a point, the offset to it as a fraction of the range.</summary>
    [Sync] public partial Vector2 AttackAxis { get; set; }

    [Sync] public partial ActiveAttackAxis AttackAxisCurrentType { get; set; }

    [Sync] public partial InputAxisState AttackAxisState { get; set; }

    [Sync] public partial InputAxisState PerkAxisState { get; set; }

    /// <summary>Whether the weapon fired on the client in this tick. If not, the server doesn't fire either.</summary>
    [Sync] public partial bool ShootWasMade { get; set; }

    public byte NetPlayerOwner => OwnerId;

    public void ClientUpdate() => FrameIdx = Node.Container.CurrentFrameId;

    public void Clear()
    {
        WalkAxis = Vector2.zero;
        PerkAxis = Vector2.zero;
        AttackAxis = Vector2.zero;
        AttackAxisCurrentType = ActiveAttackAxis.Main;
        AttackAxisState = InputAxisState.None;
        PerkAxisState = InputAxisState.None;
    }

    // Values are rounded, so that a trembling stick doesn't cause changes that have to be sent.
    partial void OnWalkAxisChanging(ref Vector2 value) => value = value.Round(Digits);

    partial void OnPerkAxisChanging(ref Vector2 value) => value = value.Round(Digits);

    partial void OnAttackAxisChanging(ref Vector2 value) => value = value.Round(Digits);
}
