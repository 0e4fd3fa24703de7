using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;

namespace Client.Features;

/// <summary>The game modes that the player can choose from, and the selected one.</summary>
public interface IGameModeController : IReactiveObject<IGameModeController>, IDisposable
{
    GameModeCode CurrentGameMode { get; }

    /// <summary>The reward for claiming a slot.</summary>
    StuffRewardDescription? ClickReward { get; }

    /// <summary>The modes that can be played now, in the order of their slots.</summary>
    IReadOnlyList<GameModeCode> AvailableGameModes { get; }

    IReadOnlyList<GameModeSlotDto> GameModeSlots { get; }

    /// <summary>Keeps the slots up to date while the player is in the lobby.</summary>
    void Initialize();

    void SetInitialGameModeSlots(IReadOnlyList<GameModeSlotDto> gameModeSlots, StuffRewardDescription? clickReward, GameModeCode initialGameMode);

    void UpdateSlotRewardExpireTime(int slotIndex, DateTime newExpireTime);
}
