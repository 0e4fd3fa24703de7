using Game.Common.Fight.Actors;

namespace Game.Common.Fight.SignalParameters;

// The parameters of replicated signals. The fields are public because only public ones are sent.

public enum ActivityType
{
    KillAssist = 0,
}

/// <summary>The immediate reward for an activity in a match.</summary>
public enum RewardType
{
    None = 0,
    Krobles = 2,
    TransferredKrobles = 3,
}

[ProtoRecord]
public sealed partial class ApplyPerkParameters
{
    public byte PerkManagerId;
    public Vector2 Position;

    public ApplyPerkParameters()
    {
    }

    public ApplyPerkParameters(byte perkManagerId, Vector2 position) => (PerkManagerId, Position) = (perkManagerId, position);
}

[ProtoRecord]
public sealed partial class WeaponUsedParameters
{
    public bool IsClient;
    public int NetId;
    public int WeaponId;

    public WeaponUsedParameters()
    {
    }

    public WeaponUsedParameters(bool isClient, int netId, int weaponId)
    {
        IsClient = isClient;
        NetId = netId;
        WeaponId = weaponId;
    }
}

public sealed class KroblesCollectedParameters
{
    public PlayerCommon? Player;

    /// <summary>The node id of the collector.</summary>
    public int CollectorId;

    public int Krobles;

    public KroblesCollectedParameters()
    {
    }

    public KroblesCollectedParameters(PlayerCommon? player, int collectorId, int krobles)
    {
        Player = player;
        CollectorId = collectorId;
        Krobles = krobles;
    }
}

[ProtoRecord]
public sealed partial class ActivityRewardParameters
{
    public byte NetPlayerId;
    public ActivityType ActivityType;
    public RewardType RewardType;
    public int RewardValue;
}

public sealed class PlayerDeadParameters
{
    public IBattleProfile? Victim;
    public IBattleProfile? Killer;

    /// <summary>The entity that is credited with the kill, such as an enemy, a trap or a status effect.</summary>
    public IEntity? Reason;

    public RewardType RewardType;
    public int RewardValue;
}
