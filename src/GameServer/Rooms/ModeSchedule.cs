using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Rooms;

/// <summary>
/// What a player can choose today: the krobles battle always, other modes once his reputation has opened their slot. Modes that
/// share a slot take turns from day to day.
/// </summary>
internal sealed class ModeSchedule(IReadOnlyList<HostMode> modes, IReadOnlyList<HostModeSlot> slots)
{
    public const GameModeCode Always = GameModeCode.BattleForKrobles;

    private readonly (int Reputation, GameModeCode[] Modes)[] _slots =
    [
        .. slots.Select(slot => (slot.Reputation, Modes: slot.Modes.Where(mode => modes.Any(host => host.Mode == mode)).ToArray()))
            .Where(static slot => slot.Modes.Length > 0),
    ];

    public bool IsOffered(GameModeCode mode, UserProfileEntry profile, DateTime now) =>
        _slots.Any(slot => IsOpen(slot.Reputation, profile) && GetMode(slot.Modes, now) == mode);

    /// <summary>What the player has chosen, or what has taken its place.</summary>
    public GameModeCode GetOffered(UserProfileEntry profile, DateTime now)
    {
        var slot = Array.Find(_slots, slot => slot.Modes.Contains(profile.CurrentGameMode));
        return slot.Modes is not null && IsOpen(slot.Reputation, profile) ? GetMode(slot.Modes, now) : Always;
    }

    public IEnumerable<GameModeSlotDto> GetSlots(UserProfileEntry profile, DateTime now)
    {
        var tomorrow = now.Date.AddDays(1);
        return _slots.Select((slot, index) => new GameModeSlotDto
        {
            Index = index,
            CurrentGameMode = GetMode(slot.Modes, now),
            IsAvailable = IsOpen(slot.Reputation, profile),
            UnlockCondition = slot.Reputation > 0 ? ClientGmSlotUnlockConditionType.Reputation : ClientGmSlotUnlockConditionType.None,
            UnlockAmount = slot.Reputation,
            // The largest value stands for never.
            LockOrUnlockTime = DateTime.MaxValue,
            SwitchTime = slot.Modes.Length > 1 ? tomorrow : DateTime.MaxValue,
            // Each of the others once.
            NextModes =
            [
                .. Enumerable.Range(0, slot.Modes.Length - 1).Select(day => new GameModeSlotScheduleItemDto
                {
                    GameMode = GetMode(slot.Modes, tomorrow.AddDays(day)),
                    ActivationTime = tomorrow.AddDays(day),
                }),
            ],
        });
    }

    private static bool IsOpen(int reputation, UserProfileEntry profile) =>
        profile.Resources.GetValueOrDefault(ResourceType.TotalReputationMax) >= reputation;

    private static GameModeCode GetMode(GameModeCode[] modes, DateTime now) => modes[DateOnly.FromDateTime(now).DayNumber % modes.Length];
}
