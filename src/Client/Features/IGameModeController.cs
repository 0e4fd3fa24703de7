using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;

namespace Client.Features;

/// <summary>The modes that the player may choose from, and his choice.</summary>
public interface IGameModeController : IReactiveObject<IGameModeController>, IDisposable
{
    GameModeCode CurrentGameMode { get; }

    /// <summary>What claiming a slot's reward gives.</summary>
    StuffRewardDescription? ClickReward { get; }

    /// <summary>What can be played now, in the order of the slots.</summary>
    IReadOnlyList<GameModeCode> AvailableGameModes { get; }

    IReadOnlyList<GameModeSlotDto> GameModeSlots { get; }

    /// <summary>Keeps the slots up to date while the player is in the lobby.</summary>
    void Initialize();

    void SetInitialGameModeSlots(IReadOnlyList<GameModeSlotDto> gameModeSlots, StuffRewardDescription? clickReward, GameModeCode initialGameMode);

    void UpdateSlotRewardExpireTime(int slotIndex, DateTime newExpireTime);
}
