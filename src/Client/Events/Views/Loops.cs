/*
 * Defines the events that start and stop looping sounds, with a position, a Transform or neither,
 * depending on the interfaces they implement. SourceId links the event that ends a loop to the one
 * that began it. The constructors that take only a source id build the ending event: IsStart is
 * false and the place, postfix and parameters are left empty. The types only carry data and play
 * nothing themselves.
 */
using System.Numerics;
using Engine;
using Game.Common.Definitions.Models.Chests;
using Screens.Events;
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, float>;

// Continuous sounds. To end one, publish its event again with the same source id and IsStart = false. Most events have a constructor for that.
namespace Game.Client.Vellum.GameViewEvents
{
    public sealed record GameViewEventCollectorActive(Vector3 Position, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventWithPosition, IGameEventSoundLoop
    {
        /// <summary>
        /// The position is the zero vector here and says nothing about where the sound was.
        /// </summary>
        public GameViewEventCollectorActive(object sourceId)
            : this(default, sourceId, false, false, null)
        {
        }

        /// <summary>
        /// Declared by hand to get a set accessor, where the generated property would be init-only.
        /// IsKeyOff can thus change on an event that already exists; the initializer takes over the
        /// constructor's value.
        /// </summary>
        public bool IsKeyOff { get; set; } = IsKeyOff;
    }

    public sealed record GameViewEventGraveActive(Vector3 Position, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventWithPosition, IGameEventSoundLoop
    {
        public GameViewEventGraveActive(object sourceId)
            : this(default, sourceId, false, false, null)
        {
        }

        public bool IsKeyOff { get; set; } = IsKeyOff;
    }

    /// <summary>
    /// Has no short constructor for the end, so the caller passes IsStart = false with all other
    /// values. SourceId comes second here, but third in the footsteps event.
    /// </summary>
    public sealed record GameViewEventEnemyVoice(
        string? Postfix, object? SourceId, bool IsStart, Transform? Transform, bool IsKeyOff, Parameters? Parameters)
        : IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop;

    public sealed record GameViewEventPlayerFootsteps(
        string? Postfix, Transform? Transform, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop;

    public sealed record GameViewEventWeaponAttackLoop(
        string? Postfix, Transform? Transform, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop
    {
        /// <summary>
        /// Passes null for both the postfix and the Transform, so a reader of the ending event can
        /// identify the loop only by its source id.
        /// </summary>
        public GameViewEventWeaponAttackLoop(object sourceId)
            : this(null, null, sourceId, false, false, null)
        {
        }
    }

    public sealed record GameViewEventStealCloudActive(Transform? Transform, object? SourceId) : IGameEventWithTransform, IGameEventSoundLoop
    {
        /// <summary>
        /// The primary constructor runs first and leaves IsStart at its initial true; the body then
        /// sets it to false. One argument therefore ends the loop, two arguments start it.
        /// </summary>
        public GameViewEventStealCloudActive(object sourceId)
            : this(null, sourceId) => IsStart = false;

        public bool IsStart { get; } = true;

        /// <summary>
        /// Fixed, as are the null parameters, so this loop can't ask for a key-off or carry values.
        /// </summary>
        public bool IsKeyOff => false;

        public Parameters? Parameters => null;
    }

    public sealed record GameViewEventStealZoneActive(Transform? Transform, object? SourceId) : IGameEventWithTransform, IGameEventSoundLoop
    {
        /// <summary>
        /// Works like the constructor of the steal cloud: the property starts as true and is turned
        /// to false after the primary constructor.
        /// </summary>
        public GameViewEventStealZoneActive(object sourceId)
            : this(null, sourceId) => IsStart = false;

        public bool IsStart { get; } = true;

        public bool IsKeyOff => false;

        public Parameters? Parameters => null;
    }

    /// <summary>The sound of a chest during an animation.</summary>
    public sealed class GameViewEventOpenChestLoop(
        object sourceId, ChestType type, string animation, bool isStart, bool isQueueTriggered, Parameters? parameters)
        : IGameEventIdPostfix, IGameEventSoundLoop
    {
        /// <summary>
        /// The primary constructor would leave a postfix made of the default chest type and a
        /// slash, so it is replaced by null afterwards.
        /// </summary>
        public GameViewEventOpenChestLoop(object sourceId)
            : this(sourceId, default, "", false, false, null) => Postfix = null;

        /// <summary>
        /// Joins type and animation with a slash; an animation "idle" gives the name of the chest
        /// type followed by "/idle".
        /// </summary>
        public string? Postfix { get; } = $"{type}/{animation}";

        public object? SourceId => sourceId;

        public bool IsStart => isStart;

        public bool IsKeyOff => isQueueTriggered;

        public Parameters? Parameters => parameters;
    }
}

namespace Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects
{
    public sealed record GameViewEventInteractiveObjectLoop(
        string? Postfix, Vector3 Position, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventIdPostfix, IGameEventWithPosition, IGameEventSoundLoop
    {
        /// <summary>
        /// Starts the loop, with IsKeyOff already true and an empty dictionary rather than null for
        /// the parameters. The constructor with only a source id is its counterpart.
        /// </summary>
        public GameViewEventInteractiveObjectLoop(string? postfix, Vector3 position, object sourceId)
            : this(postfix, position, sourceId, true, true, new Dictionary<string, float>())
        {
        }

        public GameViewEventInteractiveObjectLoop(object sourceId)
            : this(null, default, sourceId, false, false, null)
        {
        }
    }

    public sealed record GameViewEventDynamicInteractiveObjectLoop(
        string? Postfix, Transform? Transform, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop
    {
        /// <summary>
        /// Same start values as the loop above, but the place is given by a Transform, which may be
        /// null, instead of a fixed position.
        /// </summary>
        public GameViewEventDynamicInteractiveObjectLoop(string? postfix, Transform? transform, object sourceId)
            : this(postfix, transform, sourceId, true, true, new Dictionary<string, float>())
        {
        }

        public GameViewEventDynamicInteractiveObjectLoop(object sourceId)
            : this(null, null, sourceId, false, false, null)
        {
        }
    }
}

namespace Game.Client.Vellum.GameViewEvents.Match.Player
{
    public sealed record GameViewEventPlayerStatusEffectLoop(
        string? Postfix, Transform? Transform, object? SourceId, bool IsStart, bool IsKeyOff, Parameters? Parameters)
        : IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop
    {
        /// <summary>
        /// Ends the loop of a status effect; the effect isn't named, so every effect that can sound
        /// at the same time needs its own source id.
        /// </summary>
        public GameViewEventPlayerStatusEffectLoop(object sourceId)
            : this(null, null, sourceId, false, false, null)
        {
        }
    }
}
