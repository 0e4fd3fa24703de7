using Client.App;
using Client.Sharing;
using Core.Client.UI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Client.Results;

/// <summary>Opens the screens that follow a match. If one of them fails, the player gets to the next one, and finally to the lobby.</summary>
public static class MatchEndScreens
{
    /// <summary>Opens the result screen of a mode.</summary>
    public static void ShowResults(this IUIManager uiManager, IRoomController roomController, GameModeCode mode)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        var isShown = mode switch
        {
            GameModeCode.CoopLama => uiManager.ShowView<LamaMatchResultsViewModel, LamaMatchResultsModel>() is not null,
            GameModeCode.CoopHotSpot or GameModeCode.CoopTrain => uiManager.ShowView<CoopMatchResultsViewModel, CoopMatchResultsModel>() is not null,
            _ => uiManager.ShowView<MatchResultsViewModel, MatchResultsModel>() is not null,
        };
        if (!isShown)
            uiManager.ShowPlayerInfo(roomController);
    }

    internal static void ShowPlayerInfo(this IUIManager uiManager, IRoomController roomController)
    {
        if (uiManager.ShowView<MatchResultPlayerInfoViewModelRevised, MatchResultPlayerInfoModelRevised>() is null)
            roomController.RoomJoin(RoomTypeCode.Meta);
    }

    internal static void ShareResult(this IUIManager uiManager) =>
        uiManager.ShowView<ShareViewModel, ShareModel>()?.SetShareDataModel<MatchResultShareSubModel>();
}
