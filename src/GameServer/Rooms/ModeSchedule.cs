using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Game.Server.Definitions;

namespace GameServer.Rooms;

/// <summary>What is played today: the krobles battle always, and beside it modes that take turns from day to day.</summary>
internal sealed class ModeSchedule(IReadOnlyList<HostMode> modes)
{
    public const GameModeCode Always = GameModeCode.BattleForKrobles;

    private const int Changing = 2;
    private const int DaysAhead = 3;

    private readonly GameModeCode[] _others = [.. modes.Select(static mode => mode.Mode).Where(static mode => mode != Always)];

    public bool IsOffered(GameModeCode mode, DateTime now) => GetModes(now).Contains(mode);

    public IEnumerable<GameModeSlotDto> GetSlots(DateTime now)
    {
        var tomorrow = now.Date.AddDays(1);
        return GetModes(now).Select((mode, index) => new GameModeSlotDto
        {
            Index = index,
            CurrentGameMode = mode,
            IsAvailable = true,
            // The largest value stands for never.
            LockOrUnlockTime = DateTime.MaxValue,
            SwitchTime = index == 0 ? DateTime.MaxValue : tomorrow,
            NextModes =
            [
                .. Enumerable.Range(0, index == 0 ? 0 : DaysAhead).Select(day => new GameModeSlotScheduleItemDto
                {
                    GameMode = GetModes(tomorrow.AddDays(day)).ElementAt(index),
                    ActivationTime = tomorrow.AddDays(day),
                }),
            ],
        });
    }

    private IEnumerable<GameModeCode> GetModes(DateTime now)
    {
        var day = DateOnly.FromDateTime(now).DayNumber;
        return Enumerable.Range(0, Math.Min(Changing, _others.Length))
            // Each stays for two days, in another place on the second.
            .Select(slot => _others[(day + slot) % _others.Length])
            .Prepend(Always);
    }
}
