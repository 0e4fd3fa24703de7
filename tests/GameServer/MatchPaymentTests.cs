/*
 * Checks what a match pays, and what it changes in the player's treasury, stocks, reputation and
 * pass. A test prepares the profile in _change and calls Pay, which turns its arguments into a row
 * of match statistics and runs a MatchPayment on it. The payment writes into the same _change, so
 * tests compare the returned reward with the profile, and several calls in one test build on each
 * other. Only the test of the last onboarding match needs a whole LobbyPlayer, because it follows
 * the player into rooms.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Room;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Tests;

/// <summary>Tests the rewards of a match, with a treasury of 1200 krobles and 200 battle points.</summary>
public class MatchPaymentTests
{
    private const GameModeCode Mode = GameModeCode.BattleForKrobles;

    /// <summary>
    /// Upkeep and payments use the same moment, so the treasury only refills during a payment if a
    /// test moves its start time back.
    /// </summary>
    private readonly DateTime _now = new(2026, 5, 5, 12, 0, 0, DateTimeKind.Utc);
    /// <summary>
    /// The indexer gives the current amount of a resource. New players have no krobles or battle
    /// points, so these amounts equal what the matches have paid.
    /// </summary>
    private readonly ProfileChange _change;

    public MatchPaymentTests()
    {
        TestContent.Load();
        var save = NewPlayers.Create(_now, new Random(1));
        // Creation and upkeep together leave the full treasury and the pass season on which the
        // tests rely.
        ProfileUpkeep.Apply(save, _now, TestContent.Rules);
        _change = new ProfileChange(new Player(save));
    }

    /// <summary>
    /// A win with 100 krobles pays 100 + 100. With 10 krobles, doubling would only add 10, so the
    /// minimum of 50 applies and 60 are paid.
    /// </summary>
    [Theory]
    // The first win of the day doubles the reward, with a minimum. The extra part isn't taken from the treasury.
    [InlineData(1, 100, 200, 50)]
    [InlineData(1, 10, 60, 50)]
    [InlineData(2, 100, 100, 20)]
    [InlineData(4, 0, 0, 10)]
    public void RewardsDependOnPlaceAndKrobles(int place, int krobles, int paidKrobles, int paidPoints)
    {
        // The treasury was full, so refilling starts now.
        _change.Profile.Treasury!.StartRefillingTime = _now.AddHours(-2);
        var reward = Pay(place, krobles);
        // A treasury that was full has nothing to catch up on, so the two hours before the match
        // are dropped.
        Assert.Equal(_now, _change.Profile.Treasury.StartRefillingTime);
        Assert.Equal((paidKrobles, paidPoints), (reward.DetailedActual!.Krobles!.Total, reward.DetailedActual.Bp!.Total));
        // Only the basic amounts leave the treasury: the win with 100 krobles pays 200 but leaves
        // 1100 of 1200.
        Assert.Equal((1200 - krobles, 200 - reward.DetailedActual.Bp.BaseValue), (_change.Profile.Treasury.Krobles, _change.Profile.Treasury.Bp));
        Assert.Equal((paidKrobles, paidPoints), (_change[ResourceType.Krobles], _change[ResourceType.BattlePoints]));
        // The flag of the mode is true while the first win of the day is still open. A win clears
        // it, other places keep it.
        Assert.Equal((place != 1, place == 1 ? 1 : 0), (_change.Profile.Treasury.GameModes[Mode], _change[ResourceType.BattleFirstPlaceCount]));
        // Losses are counted, because players get an offer after several of them.
        Assert.Equal(place != 1, _change.Save.Past.Losses.Count > 0);
    }

    /// <summary>
    /// Out of 100 krobles, league 5 makes 118 and league 20 makes 130, so the bonus doesn't grow in
    /// proportion to the league.
    /// </summary>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(5, 118)]
    [InlineData(20, 130)]
    public void HigherLeaguesPayMore(int league, int paid)
    {
        _change.Player.WantedLeague = league;
        var reward = Pay(place: 2, krobles: 100);
        Assert.Equal((paid, league), (reward.DetailedActual!.Krobles!.Total, reward.League));
    }

    [Fact]
    public void KillAssistsCountForTheBadge()
    {
        // Two matches with 3 and 2 assists show that the count is added to, not replaced.
        Pay(place: 2, krobles: 0, assists: 3);
        Pay(place: 2, krobles: 0, assists: 2);
        Assert.Equal(5, _change.Profile.Badges!.KillAssistCount);
    }

    [Fact]
    public void BoughtBonusesAreAddedToTheReward()
    {
        // Each stock is larger than the match can use up or exactly as large, so that the amounts
        // left over show what was taken.
        _change.Add(ResourceType.KrobleMultipliers, 30);
        _change.Add(ResourceType.BpMultipliers, 40);
        _change.Add(ResourceType.BattleAdBonuses, 2);
        _change.Profile.ActiveBattleBoosters.AddRange([BattleBoosterType.KroblesInsurance, BattleBoosterType.KroblesPercentLvl1]);
        // One was in stock, the other was bought for this match.
        _change.Save.BoughtBoosters.Add(BattleBoosterType.KroblesInsurance);
        _change.Add(ResourceType.BattleBoosterKroblesPercentLvl1, 2);
        _change.Add(ResourceType.BattleBoosterKroblesInsurance, 2);
        // Half of mostKrobles is 80, which is more than the 10 krobles brought home, so the
        // insurance sets the base value.
        var reward = Pay(place: 3, krobles: 10, mostKrobles: 160);
        var (krobles, points) = (reward.DetailedActual!.Krobles!, reward.DetailedActual.Bp!);
        Assert.Equal(BattleBoosterType.KroblesPercentLvl1, reward.KroblePercentBooster);
        // Half of the 160 krobles is insured. The video adds a quarter, the 30 multipliers one kroble each, and the booster as much as the insurance.
        Assert.Equal((80, 20, 30, 80), (krobles.BaseValue, krobles.FromAdBonus, krobles.FromMultipliers, krobles.FromMmBooster));
        // 80 + 20 + 30 = 130: the 80 krobles from the booster don't come from the treasury.
        Assert.Equal(130, krobles.ToBeSubtractedFromTreasury);
        // Third place gives 15 points, and multipliers add one point each up to that amount. So 15
        // of the 40 are used and 25 stay.
        Assert.Equal((15, 15), (points.BaseValue, points.FromMultipliers));
        Assert.Equal((0, 25), (_change[ResourceType.KrobleMultipliers], _change[ResourceType.BpMultipliers]));
        Assert.Equal((true, 1, 1), (reward.IsAdBonusApplied, reward.AdBonusCount, _change[ResourceType.BattleAdBonuses]));
        // The percent booster comes out of the stock. The insurance was bought for this match, so
        // its stock of 2 stays as it is.
        Assert.Equal((1, 2), (_change[ResourceType.BattleBoosterKroblesPercentLvl1], _change[ResourceType.BattleBoosterKroblesInsurance]));
        Assert.Empty(_change.Profile.ActiveBattleBoosters);
    }

    [Fact]
    public void VipsGetTheBonusForVideosInEveryMatch()
    {
        _change.Profile.Licences[LicenceFlags.Vip] = _now.AddDays(1);
        // This stock must stay untouched: the quarter of 100 krobles, 25, comes from the licence.
        _change.Add(ResourceType.BattleAdBonuses, 2);
        var reward = Pay(place: 2, krobles: 100);
        Assert.Equal((true, 25, 2), (reward.IsAdBonusApplied, reward.DetailedActual!.Krobles!.FromAdBonus, _change[ResourceType.BattleAdBonuses]));
    }

    /// <summary>
    /// The player gets the largest of three amounts: their own krobles, half of the most they held,
    /// and 60. With 150 and 200 these are 150, 100 and 60, so 150 are paid.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 60)]
    [InlineData(0, 200, 100)]
    [InlineData(150, 200, 150)]
    public void InsurancePaysAMinimumInAnyMatch(int krobles, int mostKrobles, int paid)
    {
        _change.Profile.ActiveBattleBoosters.Add(BattleBoosterType.KroblesInsurance);
        var reward = Pay(place: 4, krobles, mostKrobles);
        // The reward also keeps the amount without the insurance, which here is what the player
        // brought home.
        Assert.Equal((paid, true, krobles), (reward.DetailedActual!.Krobles!.Total, reward.HasInsurance, reward.KroblesWithoutInsurance));
    }

    /// <summary>Players have bought the insurance, at a price that doesn't depend on the treasury.</summary>
    [Theory]
    [InlineData(0, 0, 60)]
    [InlineData(20, 0, 60)]
    [InlineData(20, 200, 100)]
    [InlineData(150, 200, 150)]
    public void InsurancePaysEvenIfTheTreasuryIsEmpty(int treasury, int mostKrobles, int paid)
    {
        (_change.Profile.Treasury!.Krobles, _change.Profile.Treasury.WasEmptied) = (treasury, true);
        _change.Profile.ActiveBattleBoosters.Add(BattleBoosterType.KroblesInsurance);
        // The match collects more than the treasury holds, and WasEmptied rules out the full
        // payment of the first time. With 20 left and 200 collected, the insurance raises the 20
        // to 100, half of 200, instead of adding to it.
        var reward = Pay(place: 4, krobles: mostKrobles, mostKrobles);
        Assert.Equal((paid, paid), (reward.DetailedActual!.Krobles!.Total, _change[ResourceType.Krobles]));
        Assert.Equal(0, _change.Profile.Treasury.Krobles);
    }

    /// <summary>Players must not earn krobles all day by leaving their matches to bots.</summary>
    [Fact]
    public void InsurancePaysLessThanItCostsWhenTheTreasuryIsEmpty()
    {
        const int GoodMatch = 140;
        var goods = BaseDataFacade.Instance.Shop.Goods.Values;
        var insurance = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.BattleBoosterKroblesInsurance);
        var gold = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.GoldKrobles);
        // The cheapest offer of gold for krobles gives the lowest price for the insurance, which
        // makes the comparison below the strictest one.
        var kroblesForGold = goods.Where(good => good.StuffId == gold && good.Currency == ResourceType.Krobles)
            .Min(static good => good.CurrencyAmount / good.Amount);
        // Goods may hold several pieces, so the price is divided by their amount.
        var prices = goods.Where(good => good.StuffId == insurance).Select(good => good.CurrencyAmount * kroblesForGold / good.Amount).ToArray();
        // Assert.All passes on an empty list, so a shop without the insurance would go unnoticed.
        Assert.NotEmpty(prices);
        Assert.All(prices, static price => Assert.True(price >= BaseDataFacade.Instance.BattleBoosterModel.GetInsuredKrobles(GoodMatch)));
    }

    /// <summary>Players may activate the insurance in one queue, and then play another mode.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleForKrobles, 60, 0)]
    [InlineData(GameModeCode.CoopHotSpot, 0, 1)]
    public void InsuranceIsKeptForAModeThatAllowsIt(GameModeCode mode, int paid, int left)
    {
        _change.Profile.ActiveBattleBoosters.Add(BattleBoosterType.KroblesInsurance);
        // A stock of 1 that isn't listed as bought for this match: using the insurance takes it,
        // otherwise it stays both in stock and active.
        _change.Add(ResourceType.BattleBoosterKroblesInsurance, 1);
        var reward = Pay(place: 4, krobles: 0, mode: mode);
        Assert.Equal((paid, left == 0), (reward.DetailedActual!.Krobles!.Total, reward.HasInsurance));
        Assert.Equal((left, left), (_change[ResourceType.BattleBoosterKroblesInsurance], _change.Profile.ActiveBattleBoosters.Count));
    }

    /// <summary>Only in flag matches do players keep their krobles when they fall.</summary>
    [Theory]
    [InlineData(GameModeCode.FlagCapture, 52)]
    [InlineData(GameModeCode.BattleForKrobles, 12)]
    public void KroblesOfFallenPlayersOnlyCountInFlagMatches(GameModeCode mode, int paid) =>
        Assert.Equal(paid, Pay(place: 4, krobles: 12, mode: mode, leftOnFallen: 40).DetailedActual!.Krobles!.Total);

    [Fact]
    public void AFirstPlaceWithoutAScoreIsNoWin()
    {
        // Without a score the first place gets the 10 points of a last place instead of 50, and no
        // reputation.
        var reward = Pay(place: 1, krobles: 0, score: 0);
        Assert.Equal((0, 10), (reward.DetailedActual!.Krobles!.Total, reward.DetailedActual.Bp!.Total));
        Assert.Equal((0, 0), (_change[ResourceType.TotalReputation], _change[ResourceType.BattleFirstPlaceCount]));
        // The first win of the day is still open.
        Assert.True(_change.Profile.Treasury!.GameModes[Mode]);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void OnboardingMatchesPayTheSameForEveryPlace(int place)
    {
        Pay(place, krobles: 0, mode: GameModeCode.BattleNewbieLocation0);
        // The expected amounts come from the rules, so they can be changed without touching this
        // test.
        var payRules = TestContent.Rules.MatchPay;
        Assert.Equal((payRules.NewcomerBattlePoints, payRules.NewcomerReputation), (_change[ResourceType.BattlePoints], _change[ResourceType.TotalReputation]));
    }

    /// <summary>Players who ask for another match see the lobby first, once.</summary>
    [Fact]
    public void TheLastOnboardingMatchLeadsToTheLobby()
    {
        const GameModeCode last = GameModeCode.BattleNewbieLocation2;
        using var player = new LobbyPlayer(_now, static save => save.Profile.OnboardBattleCount = new() { [last] = 1 });
        var row = new PlayerBattleRawStatsDto { Place = 2, Score = 1, CharacterId = player.Profile.InventorySlot.Character };
        // The payment only prepares a change. The world has to apply it before the rooms can react
        // to it.
        player.World.Apply(MatchPayment.Create(player.Player, row, last, player.World).Change);
        // The same request is sent twice: the first leads to the lobby instead of the queue, and
        // that uses up the detour.
        foreach (var expected in new[] { typeof(LobbyRoom), typeof(QueueRoom) })
        {
            player.World.Join(player.Player, RoomTypeCode.MatchMaking);
            Assert.IsType(expected, player.Player.Room);
        }
    }

    [Fact]
    public void AnEmptyTreasuryOnlyPaysTheFirstTime()
    {
        _change.Profile.Treasury!.Krobles = 40;
        // The treasury has 40 krobles for the 100 collected. The first time, all 100 are paid, but
        // only 40 are subtracted.
        var first = Pay(place: 2, krobles: 100);
        Assert.True(first.IsFirstEmptied);
        Assert.Equal((100, 40), (_change[ResourceType.Krobles], first.DetailedReceived!.Krobles!.ToBeSubtractedFromTreasury));
        Assert.Equal(
            (0, true, _now),
            (_change.Profile.Treasury.Krobles, _change.Profile.Treasury.IsRefillingStarted, _change.Profile.Treasury.StartRefillingTime));

        // Nothing is paid in the next match, so these multipliers must not be spent on it.
        _change.Add(ResourceType.KrobleMultipliers, 30);
        var second = Pay(place: 2, krobles: 100);
        Assert.Equal(30, _change[ResourceType.KrobleMultipliers]);
        Assert.False(second.IsFirstEmptied);
        // Still the amount from the first match. The second reward only reports what was
        // collected.
        Assert.Equal(100, _change[ResourceType.Krobles]);
        Assert.Equal(100, second.DetailedCollected!.Krobles!.BaseValue);

        // Refilling began when the treasury was emptied, at _now, and three hours bring 250
        // krobles.
        ProfileUpkeep.Apply(_change.Save, _now.AddHours(3), TestContent.Rules);
        Assert.Equal(250, _change.Profile.Treasury.Krobles);
    }

    [Fact]
    public void BattlePointsArePaidTheFirstTimeThatTheTreasuryLacksThem()
    {
        _change.Profile.Treasury!.Bp = 5;
        // There are enough krobles here, so lacking points alone makes it the first time: 20 are
        // paid although 5 were left.
        Assert.Equal((true, 20), (Pay(place: 2, krobles: 100).IsFirstEmptied, _change[ResourceType.BattlePoints]));
    }

    /// <summary>The player has already selected another character for the next match.</summary>
    [Fact]
    public void ReputationGoesToTheCharacterOfTheMatch()
    {
        const int other = 2;
        // Read before the choice below, which changes the selected character.
        var player = _change.Profile.InventorySlot.Character;
        NewPlayers.Choose(_change.Save, BaseDataFacade.Instance.CharacterDefs[other], _now);
        Pay(place: 2, krobles: 0, character: player);
        Assert.Equal((5, 0), (_change.Profile.Characters[player].Reputation, _change.Profile.Characters[other].Reputation));
    }

    [Fact]
    public void TreasuryRefillsDuringTheMatchPayForIt()
    {
        var treasury = _change.Profile.Treasury!;
        treasury.Krobles = 0;
        treasury.WasEmptied = true;
        treasury.IsRefillingStarted = true;
        // Three hours bring 250 krobles, and one minute is left over.
        treasury.StartRefillingTime = _now.AddHours(-3).AddMinutes(-1);
        Assert.Equal(100, Pay(place: 2, krobles: 100).DetailedActual!.Krobles!.Total);
        // 250 - 100 = 150 krobles stay. The start moves by three hours only, so the extra minute
        // counts towards the next refill.
        Assert.Equal((150, _now.AddMinutes(-1)), (treasury.Krobles, treasury.StartRefillingTime));
    }

    [Fact]
    public void ReputationGrowsWithGoodPlacesAndNeverFallsBelowARank()
    {
        var character = _change.Profile.Characters.Values.Single();
        Pay(place: 2, krobles: 0);
        Pay(place: 4, krobles: 0);
        // Second place gives 5, and the last place takes nothing from a character of rank 0.
        Assert.Equal((5, 0), (character.Reputation, character.Rank));
        Pay(place: 1, krobles: 0);
        // The win adds 8, and 13 is enough for rank 1, which begins at 10.
        Assert.Equal((13, 1), (character.Reputation, character.Rank));
        // Enough losses to reach the lower end of the rank, where the reputation stops at 10.
        for (var i = 0; i < 5; i++)
            Pay(place: 4, krobles: 0);
        Assert.Equal((10, 1), (character.Reputation, character.Rank));
        // The total falls with the character, while the highest total stays at 13.
        Assert.Equal((10, 13), (_change[ResourceType.TotalReputation], _change[ResourceType.TotalReputationMax]));
        // The first goal of the trophy road, which isn't claimed yet.
        Assert.Equal([KeyValuePair.Create(1, false)], _change.Profile.ReachedTrGoals);
    }

    [Fact]
    public void PassTiersCostBattlePoints()
    {
        _change.Profile.Treasury!.Bp = 1000;
        // Each second place pays 20 points, 60 in all.
        for (var i = 0; i < 3; i++)
            Pay(place: 2, krobles: 0);
        var tiers = BaseDataFacade.Instance.BattlePassModel.Seasons.First(season => season.Id == _change.Profile.LastBpSeasonId).Tiers;
        // The first one is free, and the next two cost 45 together.
        Assert.Equal([tiers[0].Id, tiers[1].Id, tiers[2].Id], _change.Profile.BpTiers.Keys);
        // Tiers are paid from a separate balance: 60 - 45 = 15 are left there, while the points
        // earned stay at 60.
        Assert.Equal((60, 15), (_change[ResourceType.BattlePoints], _change[ResourceType.BattlePointsBP]));
    }

    /// <summary>
    /// The default score of 1 makes a first place count as a win. mostKrobles isn't derived from
    /// krobles, so tests of the insurance have to pass it. Without a character, the one selected at
    /// the time of the call has played.
    /// </summary>
    private PlayerMatchRewardDto Pay(
        int place, int krobles, int mostKrobles = 0, int score = 1, int assists = 0, int? character = null,
        GameModeCode mode = Mode, int leftOnFallen = 0)
    {
        var row = new PlayerBattleRawStatsDto
        {
            Place = place,
            Score = score,
            KroblesTakenAway = krobles,
            MaxKrobles = mostKrobles,
            KillAssists = assists,
            KroblesLeftOnFallen = leftOnFallen,
            CharacterId = character ?? _change.Profile.InventorySlot.Character,
        };
        // Creating the payment already carries it out on _change, so each call is one more match
        // at the same moment.
        return new MatchPayment(_change, row, mode, TestContent.Rules.MatchPay, _now).Reward;
    }
}
