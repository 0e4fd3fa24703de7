/*
 * Declares the events for sounds that have a place in the world. Most carry coordinates, which are
 * fixed when the event is created, while two carry a Transform that may be null. Events with a
 * Postfix also select a variant of the sound, and those without one have a single form. As records
 * they compare by value, so two events of the same type with equal data are equal.
 */
using System.Numerics;
using Engine;
using Screens.Events;

// Sounds that are played once, at the position of their source.
namespace Game.Client.Vellum.GameViewEvents
{
    /// <summary>
    /// Takes the position first, whereas the other events with both values take the postfix first.
    /// The order matters to callers that pass the arguments by position or deconstruct the record.
    /// </summary>
    public sealed record GameViewEventEnemyAppear(Vector3 Position, string? Postfix) : IGameEventWithPosition, IGameEventIdPostfix;
    public sealed record GameViewEventEnemyAttack(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;

    /// <summary>An enemy prepares an attack.</summary>
    public sealed record GameViewEventEnemyAttackDelay(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
    public sealed record GameViewEventEnemyDeath(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
    public sealed record GameViewEventPerkAppear(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
    public sealed record GameViewEventPerkDisappear(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
    public sealed record GameViewEventPlayerPickup(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
    public sealed record GameViewEventWeaponAttack(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;

    /// <summary>
    /// This event and the other player events below it have no postfix, so their type alone
    /// identifies the sound.
    /// </summary>
    public sealed record GameViewEventPlayerDamaged(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerDied(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerKrobleCollected(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerHealed(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerLowHP(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerNoAmmo(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerSpawn(Vector3 Position) : IGameEventWithPosition;
    public sealed record GameViewEventPlayerTaunt(Vector3 Position) : IGameEventWithPosition;
    /// <summary>
    /// Passes the Transform itself instead of coordinates taken from it. It may be null, so a
    /// receiver has to check it before it asks for a position.
    /// </summary>
    public sealed record GameViewEventPlayerTeleported(Transform? Transform) : IGameEventWithTransform;
}

namespace Game.Client.Vellum.GameViewEvents.Activatables
{
    /// <summary>
    /// The type is the same for all activatables, so only the postfix tells them apart.
    /// </summary>
    public sealed record GameViewEventActivatables(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
}

namespace Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects
{
    public sealed record GameViewEventInteractiveObjectSingle(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
    /// <summary>
    /// The counterpart of GameViewEventInteractiveObjectSingle that refers to a Transform, which
    /// may be null, instead of fixed coordinates.
    /// </summary>
    public sealed record GameViewEventDynamicInteractiveObjectSingle(string? Postfix, Transform? Transform)
        : IGameEventIdPostfix, IGameEventWithTransform;
}

namespace Game.Client.Vellum.GameViewEvents.Match.Player
{
    public sealed record GameViewEventPlayerStatusEffectEnd(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
}

namespace Game.Client.Vellum.GameViewEvents.Weapons
{
    public sealed record GameViewEventBulletHit(string? Postfix, Vector3 Position) : IGameEventIdPostfix, IGameEventWithPosition;
}
