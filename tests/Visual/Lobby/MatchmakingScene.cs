/*
 * Shows the matchmaking room while its queue fills. Descriptor and CreateRoom are overridden
 * together, so that Join builds a MatchMakingRoom. Open shows the view and then pushes the
 * messages that a server would send, first the queue and then a sticker. MatchmakingReadyScene
 * goes on from there to a full queue and the start of the match.
 */
using Client.App;
using Client.Server;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.Matchmaking;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Widgets.Tooltips;

namespace Visual.Lobby;

/// <summary>The matchmaking queue with two players and an activated booster. The detail is the index of a booster whose tooltip is open.</summary>
public class MatchmakingScene : LobbyScene
{
    protected override RoomExtendDescriptor Descriptor { get; } = new RoomExtendDescriptor.MatchMaking
    {
        Descriptor = new RoomDescriptor(Guid.Empty, RoomTypeCode.MatchMaking, GameModeIdent.DefaultFor(GameModeCode.BattleForKrobles), 0),
        MatchmakingDelay = 5,
    };

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<MatchmakingViewModel, MatchmakingModel>()!.BattleBoosters[1].ChangeState(MatchmakingBattleBoosterModel.State.Activated);
        Come(2);
        // The sticker belongs to the user with the id 2, Pebbles, who must have joined the queue
        // through the line before.
        Push(new PlayerMessage.ShowStickerS2C { UserId = 2, StickerId = MatchmakingStickerCode.hand });
        // Without a number in the detail, no tooltip opens. The index counts from zero over the
        // tooltips found under the canvas, and one beyond them throws an exception.
        if (int.TryParse(Detail, out var booster))
            stage.Canvas.SceneObject.GetComponentsInChildren<TooltipWidget>()[booster].ShowTooltip();
    }

    protected override BaseRoom CreateRoom(IGameServerApi api, IContextsManager contexts) =>
        new MatchMakingRoom(Descriptor, api, contexts, NullLogger.Instance);

    /// <summary>
    /// Sends the whole queue each time, not just the newcomers. The count may be 0 to 4; a larger
    /// one throws an exception.
    /// </summary>
    protected void Come(int count)
    {
        UserProfileBattleEntry[] all =
        [
            Create(1, "Sleepyhead", "nappo", BattleBoosterType.KroblesPercentLvl1, BattleBoosterType.KroblesInsurance),
            Create(2, "Pebbles", "dotsy"),
            Create(-1, "Grabbo", "grabbo", BattleBoosterType.KroblesPercentLvl2),
            Create(-2, "Splash", "slurp"),
        ];
        Push(new PlayerMessage.MatchMakingQueueChangedS2C { League = 2, Players = all[..count] });
    }

    /// <summary>
    /// The sign of the id decides the team: 1 for positive ids, otherwise 2. The level is 4 plus
    /// the id, so the ids 1, 2, -1 and -2 give 5, 6, 3 and 2. An id below -4 would wrap around in
    /// the byte.
    /// </summary>
    private static UserProfileBattleEntry Create(long id, string name, string character, params BattleBoosterType[] boosters) => new()
    {
        Id = id,
        Name = name,
        TeamId = (byte)(id > 0 ? 1 : 2),
        Character = CreateCharacter(FindCharacter(character), (byte)(4 + id)),
        Boosters = [.. boosters],
        Badges = id == 2 ? new UserBadgesEntry { Flags = UserBadgesFlags.VipPass } : null,
    };
}

public sealed class MatchmakingReadyScene : MatchmakingScene
{
    public override void Open(VisualStage stage)
    {
        base.Open(stage);
        Come(4);
        Push(new PlayerMessage.StartMatchS2C());
    }
}
