using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Rooms;

/// <summary>
/// The modes that a player can choose today: one from each slot that the player's reputation has unlocked. If a slot has several modes, they change
/// daily. The krobles battle is always available.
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

    /// <summary>Returns today's mode of the slot that the player has chosen, or the krobles battle if the slot is locked or doesn't exist.</summary>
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
            // The largest value means never.
            LockOrUnlockTime = DateTime.MaxValue,
            SwitchTime = slot.Modes.Length > 1 ? tomorrow : DateTime.MaxValue,
            // Lists each of the slot's other modes once.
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
