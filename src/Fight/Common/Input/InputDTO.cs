namespace Game.Common.Fight.Input;

/// <summary>What a player wants in this tick. Its client writes it, the authoritative side moves and shoots by it.</summary>
[ServerSyncedEntity(EntityTypeCode.Input)]
[ClientSyncedEntity(EntityTypeCode.Input)]
public sealed partial class InputDTO : Entity, INetController, IClientUpdatable
{
    private const int Digits = 2;

    /// <summary>The client's frame that the input was made in.</summary>
    [Sync] public partial int FrameIdx { get; set; }

    [Sync] public partial byte OwnerId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    /// <summary>A unit vector or zero.</summary>
    [Sync] public partial Vector2 WalkAxis { get; set; }

    [Sync] public partial Vector2 PerkAxis { get; set; }

    /// <summary>A direction; for weapons that are aimed at a point, the way there as a fraction of the range.</summary>
    [Sync] public partial Vector2 AttackAxis { get; set; }

    [Sync] public partial ActiveAttackAxis AttackAxisCurrentType { get; set; }

    [Sync] public partial InputAxisState AttackAxisState { get; set; }

    [Sync] public partial InputAxisState PerkAxisState { get; set; }

    /// <summary>The weapon fired on the client in this tick; without it the authoritative side does not fire.</summary>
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

    // Sticks tremble: what changes less than this is no change and need not travel.
    partial void OnWalkAxisChanging(ref Vector2 value) => value = value.Round(Digits);

    partial void OnPerkAxisChanging(ref Vector2 value) => value = value.Round(Digits);

    partial void OnAttackAxisChanging(ref Vector2 value) => value = value.Round(Digits);
}
