using Client.App;
using Client.Battle;
using Core.Coroutines;
using Engine;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using KrobleView;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Base class for matches on a server. It shows the match until the reward arrives; derived classes decide what follows.</summary>
public abstract class BattleMatchRoomView(BattleRoom room, BattleViewServices services, IRoomController roomController, ILogger log)
    : BattleRoomViewBase<BattleRoom>(room, services, log)
{
    private SceneObject? _tools;

    protected override IReadOnlyCollection<UserProfileProtectedEntry> UserProfiles => Room.Players;

    protected IRoomController RoomController { get; } = roomController;

    protected sealed override GameViewBase BuildGameView(ViewManager viewManager)
    {
        var view = CreateGameView(viewManager);
        _tools = new SceneObject("Tools");
        _tools.AddComponent<MatchExit>().Initialize(UIManager, () => RoomController.RoomJoin(RoomTypeCode.Meta));
        CoroutineManager.RunCoroutine(WaitForEnd(view), CoroutineTag);
        return view;
    }

    protected virtual GameViewBase CreateGameView(ViewManager viewManager) => viewManager.CreateSingleton<OldMonolithGameView>();

    /// <summary>Called when the match has ended and its reward is known.</summary>
    protected abstract void OnEndMatch();

    protected override void OnDispose()
    {
        DestroyTools();
        base.OnDispose();
    }

    private void DestroyTools()
    {
        if (_tools.IsAlive())
            _tools!.DestroyNow();
        _tools = null;
    }

    /// <summary>Waits for the reward, which arrives after the last update of the match. Players who leave earlier get none.</summary>
    private IEnumerator<YieldData> WaitForEnd(GameViewBase view)
    {
        var match = Room.RequestContext<IMatchContext>()!;
        while (match.MatchReward is null)
            yield return 0f;
        view.CloseScreens();
        DestroyTools();
        OnEndMatch();
    }
}
