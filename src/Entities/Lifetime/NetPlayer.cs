namespace Game.Common.Entities;

/// <summary>A participant of a match: the server, a user, a bot or an observer.</summary>
public sealed class NetPlayer(long playerId, byte netPlayerId)
{
    private int _localId;

    /// <summary>The last node id assigned to one of its entities.</summary>
    public int EntityUK { get; set; }

    /// <summary>Positive for users, negative for bots, 0 for the server and for observers on its side.</summary>
    public long PlayerId { get; } = playerId;

    public byte NetPlayerId { get; } = netPlayerId;

    public bool IsConnected { get; set; } = true;

    public bool IsReadyForState { get; set; }

    public bool HasState { get; set; }

    public bool AppliedState { get; set; }

    /// <summary>The number of the last event sent to the participant.</summary>
    public int LastSentEventIdx { get; set; } = -1;

    /// <summary>The last frame whose input from the participant was applied.</summary>
    public int LastSyncedFrameIdx { get; set; }

    public Dictionary<int, IEntity> Entities { get; } = [];

    public bool IsPlayer => PlayerId > 0;

    public bool IsServer => NetPlayerId == NetPlayerManager.ServerNetPlayerId;

    public bool IsBot => PlayerId < 0;

    public int NewEntityId() => ++EntityUK;

    /// <summary>Returns a negative id, for an entity that exists only on this side.</summary>
    internal int NewLocalId() => --_localId;

    public override string ToString() => $"[{NetPlayerId}] {PlayerId} State:{HasState}, Last [R:{LastSentEventIdx}";
}
