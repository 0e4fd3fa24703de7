using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Input;

namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Lets a client change what is replicated of its own input and nothing else. A value that no stick can give is brought back into
/// bounds or refused.
/// </summary>
internal sealed class ClientEventGuard
{
    // Rounding to two places may carry a unit vector a little beyond its length.
    private const float MaxSqrAxis = 1.03f;
    private const float MinSqrDirection = 0.97f;

    private readonly HashSet<NetPlayer> _reported = [];

    private static ILogger Log => field ??= LogManager.GetLogger<ClientEventGuard>();

    /// <summary>
    /// The entity to change, or nothing. Looks at the record alone: whoever sends nonsense by the thousand must not make the match
    /// build events and exceptions of it.
    /// </summary>
    public INetController? FindTarget(NetEventDtoBase eventDto, Domain domain, NetPlayer netPlayer)
    {
        if (eventDto is MemberNetEventDto record
            && domain.TryGetById(record.SenderNodeId, domain.NetPlayerManager.CurrentNetPlayer!, out var sender)
            && sender is INetController controller
            && controller.OwnerId == netPlayer.NetPlayerId
            && EntityDtoConverter.ClientEntityTypesByCode.TryGetValue(record.PropertyTypeId, out var type)
            && type == sender.GetType()
            && Metatype.Of(sender).PropertyJointsIdDict.TryGetValue(record.PropertyId, out var joint)
            && joint.HasSyncAttr
            && record.Fits(joint))
        {
            return controller;
        }
        Report(eventDto, netPlayer);
        return null;
    }

    /// <summary>The event to apply, or nothing.</summary>
    public NetEvent? Check(NetEvent netEvent, INetController controller, NetEventDtoBase eventDto, NetPlayer netPlayer)
    {
        // A client that has just got its input tells back whose it is.
        if (((IFieldChangedNetEvent)netEvent).PropertyJoint.Name == nameof(INetController.OwnerId))
        {
            if (!Equals(((IFieldChangedNetEvent)netEvent).Value, controller.OwnerId))
                Report(eventDto, netPlayer);
            return null;
        }
        // Everybody hears a throw. Whoever can't throw just now would be heard as often as his client says so.
        if (netEvent is FieldChangedNetEvent<InputAxisState> { NewValue: InputAxisState.ManualShoot, PropertyJoint.Name: nameof(InputDTO.PerkAxisState) }
            && !CanThrow(controller))
        {
            return null;
        }
        if (netEvent is not FieldChangedNetEvent<Vector2> { NewValue: var axis } change || axis.SqrMagnitude() <= MaxSqrAxis)
            return netEvent;
        if (float.IsFinite(axis.SqrMagnitude()))
            return new FieldChangedNetEvent<Vector2>(netEvent.SenderNodeId, change.PropertyJoint, axis.normalized);
        Report(eventDto, netPlayer);
        return null;
    }

    /// <summary>
    /// Only what is thrown to a point is aimed with a part of the stick's way. Bullets with less than a whole direction would be slower, and hang
    /// in the air to the end of the match without one.
    /// </summary>
    public static void CompleteAim(PlayerCommon player)
    {
        var input = player.ProfileCommon!.Input!;
        if (!input.ShootWasMade || !input.AttackAxisState.IsAttack() || input.AttackAxis.SqrMagnitude() >= MinSqrDirection)
            return;
        var weapons = player.GetRageModel()!;
        var weapon = input.AttackAxisCurrentType == ActiveAttackAxis.Rage ? weapons.RageWeapon! : weapons.MainWeapon!;
        if (weapon.AimingType != AimingType.InPointRelease)
            input.AttackAxis = input.AttackAxis == Vector2.zero ? Vector2.right : input.AttackAxis.normalized;
    }

    private static bool CanThrow(INetController controller) =>
        controller.GetAll<PlayerCommon>().Find(player => player.PlayerNetId == controller.OwnerId) is { IsDead: false } player
        && player.IsEnabled(Capabilities.UsePerk)
        && player[0]?.IsReloading() == false;

    private void Report(NetEventDtoBase eventDto, NetPlayer netPlayer)
    {
        if (_reported.Add(netPlayer))
            Log.Warn($"{netPlayer} sent a change that it has no right to: {eventDto.ClassType}. Further ones are refused without a word.");
    }
}
