/*
 * Adds the ways on from a match result to IUIManager, and handles the case that ShowView returns
 * null.
 */
using Client.App;
using Client.Sharing;
using Core.Client.UI;
using Game.Common.Entities.Room;

namespace Client.Results;

internal static class WaysOn
{
    /// <summary>Whatever is wrong with the next screen, the player gets home.</summary>
    public static void ShowPlayerInfo(this IUIManager uiManager, IRoomController roomController)
    {
        if (uiManager.ShowView<MatchResultPlayerInfoViewModelRevised, MatchResultPlayerInfoModelRevised>() is null)
            roomController.RoomJoin(RoomTypeCode.Meta);
    }

    /// <summary>
    /// Without a share view there is no fallback: the null-conditional call just skips setting the
    /// data.
    /// </summary>
    public static void ShareResult(this IUIManager uiManager) =>
        uiManager.ShowView<ShareViewModel, ShareModel>()?.SetShareDataModel<MatchResultShareSubModel>();
}
