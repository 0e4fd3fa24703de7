/*
 * Pictures the choice of game modes, their description, the windows for new modes and the top
 * controls. Most of the preparation happens in Register: its build callbacks change the slots or
 * push a profile once the container can resolve services, which is before Open shows the view. The
 * scene with the list of new modes builds on the one before it and switches the state of the view
 * already shown.
 */
using Autofac;
using Client.Features;
using Client.Profile;
using Core.Client.Vellum.UI;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Lobby.GameModes;
using Lobby.TopControls;

namespace Visual.Lobby;

/// <summary>All game modes. The detail is a number of additional ones; the selected mode comes last then.</summary>
public sealed class ZoviModeSelectScene : LobbyScene
{
    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container =>
        {
            if (!int.TryParse(Detail, out var count))
                return;
            var modes = container.Resolve<IGameModeController>();
            // Remembered before the slots are replaced, because the same slot is put back at the
            // end and stays the current mode.
            var last = modes.GameModeSlots.First(slot => slot.CurrentGameMode == modes.CurrentGameMode);
            // Counts on the current mode being in the first slot, which Skip leaves out. With the
            // slots A, B, C, the current mode A and the detail 2, the result is B, C, C, C, A. A
            // detail of 0 just moves A to the end.
            modes.SetInitialGameModeSlots(
                [.. modes.GameModeSlots.Skip(1), .. Enumerable.Repeat(modes.GameModeSlots[^1], count), last],
                null, last.CurrentGameMode);
        });
    }

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ZoviModeSelectViewModel>();

    /// <summary>
    /// Starts the quests related to a game mode, so that the modes have quests to show; quests
    /// without relations are left out.
    /// </summary>
    protected override UserQuestDto[] CreateQuests() => [.. BaseDataFacade.Instance.QuestClientDefs.Values
        .Where(static quest => quest.Relations?.ContainsKey(QuestRelation.GameMode) == true)
        .Select(static quest => new UserQuestDto { Id = quest.Id, State = UserQuestState.Running })];
}

/// <summary>The description of a game mode. The detail is its name.</summary>
public sealed class ZoviModeInfoScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        // Shown first, so that the description lies over the selection.
        stage.Manager.ShowView<ZoviModeSelectViewModel>();
        stage.Manager.ShowView<ZoviModeInfoViewModel, ZoviModeInfoModel>()!.InitializeFromData(
            Enum.TryParse<GameModeCode>(Detail, out var mode) ? mode : GameModeCode.CoopHotSpot,
            false, false, (DateTime.MaxValue, false), (ClientGmSlotUnlockConditionType.Reputation, 120));
    }
}

public class ZoviModeNewScene : LobbyScene
{
    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container =>
        {
            // The tracker needs the profile controller before the change is pushed, or it could
            // not notice the reputation gained in the battle.
            container.Resolve<IGmNewSlotTracker>().Initialize(container.Resolve<IUserProfileController>());
            Push(new PlayerMessage.ChangeProfileS2C
            {
                Profile = CreateProfile(),
                ChangeType = UserProfileChangeType.Battle,
                Diff = new() { ResourcesDiff = new() { [ResourceType.TotalReputationMax] = 130 } },
            });
        });
    }

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ZoviModeNewViewModel>();
}

/// <summary>The window for newly unlocked game modes, after it has switched to their list.</summary>
public sealed class ZoviModeNewGamesScene : ZoviModeNewScene
{
    public override void Open(VisualStage stage)
    {
        // The base call has to create the view first, since the next line searches the canvas for
        // it to reach its view model.
        base.Open(stage);
        stage.Canvas.SceneObject.GetComponentInChildren<View<ZoviModeNewViewModel>>()!.ViewModel!.SwitchStateHandler();
    }
}

public sealed class TopControlsContainerScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TopControlsContainerViewModel>();
}
