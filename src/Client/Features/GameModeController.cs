/*
 * Holds the slots, the claim reward and the selected mode as observable properties with private
 * setters, so that SetInitialGameModeSlots is the one way to change them and readers of the
 * interface can only watch.
 */
using Core.Reactive;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;

namespace Client.Features;

/// <summary>The modes that the player may choose from, and his choice.</summary>
public interface IGameModeController : IReactiveObject<IGameModeController>
{
    IReadOnlyList<GameModeSlotDto> Slots { get; }

    /// <summary>What claiming a slot's reward gives.</summary>
    StuffRewardDescription? ClickReward { get; }

    GameModeCode CurrentGameMode { get; }

    void SetInitialGameModeSlots(IReadOnlyList<GameModeSlotDto> slots, StuffRewardDescription? clickReward, GameModeCode initialGameMode);
}

public sealed partial class GameModeController : ReactiveObject<IGameModeController>, IGameModeController
{
    [Observable] public partial IReadOnlyList<GameModeSlotDto> Slots { get; private set; } = [];

    [Observable] public partial StuffRewardDescription? ClickReward { get; private set; }

    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    /// <summary>
    /// The tuple assigns from left to right: an observer that reacts to CurrentGameMode already
    /// finds the new Slots and ClickReward, while one that reacts to Slots still sees the old mode.
    /// </summary>
    public void SetInitialGameModeSlots(IReadOnlyList<GameModeSlotDto> slots, StuffRewardDescription? clickReward, GameModeCode initialGameMode) =>
        (Slots, ClickReward, CurrentGameMode) = (slots, clickReward, initialGameMode);
}
