using Client.App;
using Client.App.Notices;
using Client.Battle;
using Client.LocalMatch;
using Client.Results;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Engine;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using KrobleView;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows every match whose mode has no view of its own.</summary>
[RoomView(RoomTypeCode.Battle)]
public sealed class BattleNormalRoomView(
    BattleRoom room, BattleViewServices services, IRoomController roomController, ScreenResources resources, ILocalizer localizer, ILogger log)
    : BattleRoomViewBase<BattleRoom>(room, services, log)
{
    private LocalMatchView? _plain;
    private GameViewBase _gameView = null!;

    protected override IReadOnlyCollection<UserProfileProtectedEntry> UserProfiles => Room.Players;

    protected override GameViewBase BuildGameView(ViewManager viewManager)
    {
        GameViewBase view = _gameView = Room.GameMode == GameModeCode.FlagCapture
            ? viewManager.CreateSingleton<FlagCaptureGameView>()
            : viewManager.CreateSingleton<OldMonolithGameView>();
        // What has no view yet is drawn as plain shapes, and the results are read on the plain screen.
        _plain = LocalMatchView.Show(Room, Describe(Room.GameMode), resources, view.Camera.Camera, UIManager);
        CoroutineManager.RunCoroutine(WaitForEnd(_plain), CoroutineTag);
        return view;
    }

    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<BattleNormalRoomViewBinder>();

    protected override void OnDispose()
    {
        if (_plain.IsAlive())
            _plain!.SceneObject.DestroyNow();
        base.OnDispose();
    }

    /// <summary>The reward comes with the last news of a match, and those who go before it get none.</summary>
    private IEnumerator<YieldData> WaitForEnd(LocalMatchView view)
    {
        var match = Room.RequestContext<IMatchContext>()!;
        while (match.MatchReward is null)
        {
            if (view.IsOver)
            {
                roomController.RoomJoin(RoomTypeCode.Meta);
                yield break;
            }
            yield return 0f;
        }
        OnEndMatch();
    }

    private void OnEndMatch()
    {
        _gameView.CloseScreens();
        _plain!.SceneObject.DestroyNow();
        DestroyGameView();
        UIManager.ShowView<RequestHandlerViewModel>();
        UIManager.ShowResults(roomController, Room.GameMode);
    }

    private HostMode Describe(GameModeCode mode)
    {
        var name = mode switch
        {
            GameModeCode.BattleForKroblesHardcore => "HARD",
            GameModeCode.FlagCapture => "FLAG",
            GameModeCode.CoopHotSpot => "COOPHOTSPOT",
            GameModeCode.CoopLama => "COOPLAMA",
            GameModeCode.CoopTrain => "COOPTRAIN",
            _ => "SOLO",
        };
        return new HostMode
        {
            Mode = mode,
            Name = localizer.Localize($"GAMEMODE_{name}_NAME"),
            Goal = localizer.Localize($"GAMEMODE_{name}_DESCRIPTION"),
        };
    }
}
