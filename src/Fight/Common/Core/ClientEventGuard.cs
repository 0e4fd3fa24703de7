using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Input;

namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Validates the changes that clients send. A client may only change the replicated properties of its own input. Vectors longer than a stick allows
/// are shortened, and infinite ones are rejected.
/// </summary>
internal sealed class ClientEventGuard
{
    // Tolerances for unit vectors, whose length changes a little when they are rounded to two decimal places for sending.
    private const float MaxSqrAxis = 1.03f;
    private const float MinSqrDirection = 0.97f;

    private readonly HashSet<NetPlayer> _reported = [];

    private static ILogger Log => field ??= LogManager.GetLogger<ClientEventGuard>();

    /// <summary>
    /// Returns the entity to change, or null. Checks just the record, so that a client can't make the match create events and exceptions by
    /// flooding it with invalid changes.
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

    /// <summary>Returns the event to apply, or null.</summary>
    public NetEvent? Check(NetEvent netEvent, INetController controller, NetEventDtoBase eventDto, NetPlayer netPlayer)
    {
        // A client that has just received its input entity sends the owner id back.
        if (((IFieldChangedNetEvent)netEvent).PropertyJoint.Name == nameof(INetController.OwnerId))
        {
            if (!Equals(((IFieldChangedNetEvent)netEvent).Value, controller.OwnerId))
                Report(eventDto, netPlayer);
            return null;
        }
        // All clients play a sound for this value. It is dropped if the perk can't be used now, or a manipulated client could repeat the sound
        // endlessly.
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
    /// Gives the aim its full length, except for weapons that throw at a point, where the length stands for the distance. With a shorter vector,
    /// bullets would fly more slowly, and without a direction they would hang in the air until the match ends.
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
            Log.Warn($"{netPlayer} sent an unauthorized change: {eventDto.ClassType}. Further ones are rejected without being logged.");
    }
}
