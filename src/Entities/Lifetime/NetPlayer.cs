namespace Game.Common.Entities;

/// <summary>One participant of a match: the authoritative side, a user, a bot or an observer.</summary>
public sealed class NetPlayer(long playerId, byte netPlayerId)
{
    private int _localId;

    /// <summary>The last node id given out for it.</summary>
    public int EntityUK { get; set; }

    /// <summary>Above 0 a user, 0 the authoritative side, below 0 a bot.</summary>
    public long PlayerId { get; } = playerId;

    public byte NetPlayerId { get; } = netPlayerId;

    public bool IsConnected { get; set; } = true;

    public bool IsReadyForState { get; set; }

    public bool HasState { get; set; }

    public bool AppliedState { get; set; }

    /// <summary>The number of the last event sent to it.</summary>
    public int LastSentEventIdx { get; set; } = -1;

    /// <summary>The last frame of its input that was applied.</summary>
    public int LastSyncedFrameIdx { get; set; }

    public Dictionary<int, IEntity> Entities { get; } = [];

    public bool IsPlayer => PlayerId > 0;

    public bool IsServer => NetPlayerId == NetPlayerManager.ServerNetPlayerId;

    public bool IsBot => PlayerId < 0;

    public int NewEntityId() => ++EntityUK;

    /// <summary>An id below zero, for what this side alone adds to the entities of another.</summary>
    internal int NewLocalId() => --_localId;

    public override string ToString() => $"[{NetPlayerId}] {PlayerId} State:{HasState}, Last [R:{LastSentEventIdx}";
}
