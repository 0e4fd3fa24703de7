/*
 * Declares events that refine a sound by more than their type. Some pass on a postfix that the
 * caller has chosen, and others derive it once, in the constructor, from a number, a status or a
 * flag, so that callers needn't know the texts. The scoring events add the resource as a numeric
 * parameter, and the snapshot events carry only whether they are switched on or off.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Protocol;
using Screens.Events;
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, float>;

// Sounds with several variants, but without a position.
namespace Game.Client.Vellum.GameViewEvents
{
    public sealed record GameViewEventBattleMusic(string? Postfix) : IGameEventIdPostfix;
    public sealed record GameViewEventMatchmakingMusic(string? Postfix) : IGameEventIdPostfix;
    public sealed record GameViewEventMatchResultMusic(string? Postfix) : IGameEventIdPostfix;
    public sealed record GameViewEventStickerShown(string? Postfix) : IGameEventIdPostfix;
    public sealed record GameViewEventTutorialSound(string? Postfix) : IGameEventIdPostfix;

    /// <summary>An item was put on or taken off. Views publish this event with the kind of item.</summary>
    public sealed record GameViewEventSoundCustomizeSwap(string? Postfix) : IGameEventIdPostfix;

    public sealed class GameViewEventFinalTimerTick(int secondsLeft) : IGameEventIdPostfix
    {
        /// <summary>
        /// The highest number with a postfix of its own. Raising it produces new postfixes, which
        /// need matching sounds.
        /// </summary>
        private const int MaxSecondsLeftWithDifferentSound = 15;

        /// <summary>
        /// Limits the number to 0 to 15, which gives 16 possible postfixes: 20 becomes "15", 7
        /// stays "7" and -1 becomes "0".
        /// </summary>
        public string? Postfix { get; } = $"{Math.Clamp(secondsLeft, 0, MaxSecondsLeftWithDifferentSound)}";
    }

    public sealed class GameViewEventFlagSpeedStageChanged(int speedState) : IGameEventIdPostfix
    {
        private const int MaxStageWithDifferentSound = 5;

        /// <summary>
        /// The lowest stage is 1 here, not 0: a state of 0 becomes "1", 3 stays "3" and 8 becomes
        /// "5".
        /// </summary>
        public string? Postfix { get; } = $"{Math.Clamp(speedState, 1, MaxStageWithDifferentSound)}";
    }

    public sealed class GameViewEventPromocodeSound(ActivateBonusCodeStatus status) : IGameEventIdPostfix
    {
        /// <summary>
        /// Every status other than Success gives the same postfix, so the reason for a refusal is
        /// lost here.
        /// </summary>
        public string? Postfix { get; } = status == ActivateBonusCodeStatus.Success ? "Success" : "Denied";
    }

    public sealed class GameViewEventInfoMessage(bool isGoodNews) : IGameEventIdPostfix
    {
        public string? Postfix { get; } = isGoodNews ? "Good" : "Bad";
    }

    public sealed class GameViewEventOpenChests(ChestType type, string animation) : IGameEventIdPostfix
    {
        /// <summary>
        /// The first half is the name of the enum member, so renaming a member of ChestType changes
        /// the postfix.
        /// </summary>
        public string? Postfix { get; } = $"{type}/{animation}";
    }
}

namespace Game.Client.Vellum.GameViewEvents.MatchResult
{
    public sealed class GameViewEventMatchResult(string? stage) : IGameEventIdPostfix
    {
        public string? Postfix => stage;
    }
}

namespace Game.Client.Vellum.GameViewEvents.Scoring
{
    public sealed record GameViewEventScoringFlyPointsCountResource(Parameters? Parameters) : IGameEventSoundParameters
    {
        /// <summary>
        /// Lets callers pass the resource and leaves the name and format of the parameter to Of.
        /// </summary>
        public GameViewEventScoringFlyPointsCountResource(ResourceType resource)
            : this(Of(resource))
        {
        }

        /// <summary>
        /// Sends the numeric value of the enum member, so renumbering ResourceType changes what is
        /// sent. Each call creates a new dictionary, which records compare by reference, so two
        /// events for the same resource aren't equal. The spawn event uses this method too, which
        /// keeps the key the same in both.
        /// </summary>
        internal static Parameters Of(ResourceType resource) => new Dictionary<string, float> { ["ResourceType"] = (int)resource };
    }

    public sealed record GameViewEventScoringFlyPointsSpawnResource(Parameters? Parameters, string? Postfix)
        : IGameEventSoundParameters, IGameEventIdPostfix
    {
        /// <summary>
        /// The postfix comes first here but last in the primary constructor.
        /// </summary>
        public GameViewEventScoringFlyPointsSpawnResource(string? postfix, ResourceType resource)
            : this(GameViewEventScoringFlyPointsCountResource.Of(resource), postfix)
        {
        }
    }
}

namespace Game.Client.Vellum.GameViewEvents.Snapshots
{
    /// <summary>
    /// The same type serves for both switching on and switching off.
    /// </summary>
    public sealed record GameViewEventChestSnapshot(bool IsEnable) : IGameEventSoundSnapshot
    {
        public Parameters? Parameters => null;
    }

    public sealed record GameViewEventCurrentPlayerDeadSnapshot(bool IsEnable) : IGameEventSoundSnapshot
    {
        public Parameters? Parameters => null;
    }
}
