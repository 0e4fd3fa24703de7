/*
 * Takes one lobby player through a fixed series of booster switches and compares gold and booster
 * stock after each step with exact numbers. The steps build on each other because they share the
 * player's profile, so their order matters. The local function Switch sends one operation,
 * requires the status Ok and returns what Count then reads from the profile. Halfway, the player
 * joins the matchmaking room, which turns the paid booster into stock.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Room;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>The client's queue screen calculates diamonds and boosters itself, so the server must get the same results.</summary>
public class BoosterTests
{
    private const BattleBoosterType Small = BattleBoosterType.KroblesPercentLvl1;
    private const BattleBoosterType Big = BattleBoosterType.KroblesPercentLvl2;

    [Fact]
    public void BoughtBoostersAreRefundedOrKept()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime, static save => save.Profile.Resources[ResourceType.GoldKrobles] = 100);
        // They cost 13 and 54.
        Assert.Equal((87, 0, 0), Switch(Small, BattleBoosterOperationCode.Activate));
        // Big costs 54, so 87 becomes 33. Small was already paid for and isn't refunded, but moves
        // to the stock.
        Assert.Equal((33, 1, 0), Switch(Big, BattleBoosterOperationCode.Activate));
        Assert.Equal((87, 1, 0), Switch(Big, BattleBoosterOperationCode.Deactivate));
        Assert.Equal((33, 1, 0), Switch(Big, BattleBoosterOperationCode.Activate));

        // In the next queue, the booster counts as stock, and stays active.
        player.World.Join(player.Player, RoomTypeCode.MatchMaking);
        Assert.Equal((33, 1, 1), Count());
        Assert.Equal([Big], player.Profile.ActiveBattleBoosters);
        // From here on no gold moves, because both boosters are in stock: deactivating Big doesn't
        // return the 54 any more.
        Assert.Equal((33, 1, 1), Switch(Big, BattleBoosterOperationCode.Deactivate));
        Assert.Equal((33, 1, 1), Switch(Big, BattleBoosterOperationCode.Activate));
        Assert.Equal((33, 1, 1), Switch(Small, BattleBoosterOperationCode.Activate));
        Assert.Equal((33, 1, 1), Switch(Small, BattleBoosterOperationCode.Deactivate));
        // Only Small was deactivated last, so the empty list also shows that activating it had
        // replaced Big.
        Assert.Empty(player.Profile.ActiveBattleBoosters);

        (int Gold, int Small, int Big) Switch(BattleBoosterType booster, BattleBoosterOperationCode operation)
        {
            Assert.Equal(StatusCode.Ok, player.Ask(new PlayerMessage.BattleBoosterOperationC2S { BoosterType = booster, OperationCode = operation }).Status);
            return Count();
        }

        (int Gold, int Small, int Big) Count() => (
            player.Profile.Resources.GetValueOrDefault(ResourceType.GoldKrobles),
            player.Profile.Resources.GetValueOrDefault(ResourceType.BattleBoosterKroblesPercentLvl1),
            player.Profile.Resources.GetValueOrDefault(ResourceType.BattleBoosterKroblesPercentLvl2));
    }
}
