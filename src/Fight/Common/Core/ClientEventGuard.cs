using Game.Common.Fight.Generated;

namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Lets a client change its own input and nothing else. A value that no stick can give is brought back into bounds or refused.
/// </summary>
internal sealed class ClientEventGuard
{
    // Rounding to two places may carry a unit vector a little beyond its length.
    private const float MaxSqrAxis = 1.03f;

    private readonly HashSet<(NetPlayer, Type?)> _reported = [];

    private static ILogger Log => field ??= LogManager.GetLogger<ClientEventGuard>();

    /// <summary>The event to apply, or nothing.</summary>
    public NetEvent? Check(NetEvent netEvent, IEntity sender, NetPlayer netPlayer)
    {
        if (netEvent is IFieldChangedNetEvent change && sender is INetController controller && controller.OwnerId == netPlayer.NetPlayerId)
        {
            var isOwner = change.PropertyJoint.Name == nameof(INetController.OwnerId);
            // A client that has just got its input tells back whose it is.
            if (isOwner && Equals(change.Value, controller.OwnerId))
                return null;
            if (!isOwner && (netEvent is not FieldChangedNetEvent<Vector2> { NewValue: var small } || small.SqrMagnitude() <= MaxSqrAxis))
                return netEvent;
            if (netEvent is FieldChangedNetEvent<Vector2> { NewValue: var axis } && float.IsFinite(axis.SqrMagnitude()))
                return new FieldChangedNetEvent<Vector2>(netEvent.SenderNodeId, change.PropertyJoint, axis.normalized);
        }

        if (_reported.Add((netPlayer, null)))
            Log.Warn($"{netPlayer} sent a change that it has no right to: {netEvent}. Further ones are refused without a word.");
        return null;
    }

    /// <summary>An event that leads nowhere: made up, or about something that is gone. The others of its batch still count.</summary>
    public void Report(NetPlayer netPlayer, NetEventDtoBase eventDto, Exception exception)
    {
        if (_reported.Add((netPlayer, exception.GetType())))
            Log.Warn($"{netPlayer} sent {eventDto.ClassType}, which cannot be applied. Further ones like it are refused without a word.", exception);
    }
}
