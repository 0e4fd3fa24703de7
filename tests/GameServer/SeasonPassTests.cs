/*
 * Checks the season pass around the midnight after LastDay, when season 2 gives way to season 3.
 * Some tests run an InnerServer and sign in with a TestClient, so that messages and storage take
 * part; others drive a LobbyPlayer, or call SeasonPass and ProfileUpkeep directly on the result of
 * CreatePlayer. Time moves when a test sets the clock or passes a date. Two ids carry the main
 * rule: LastBpSeasonId is the season that the profile has entered, and LastShownBpSeasonId is the
 * last one that the player has seen. Rewards left over from the earlier season are handed out
 * while the two differ.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>The second season ends on 24 January.</summary>
public sealed class SeasonPassTests : IDisposable
{
    /// <summary>
    /// Goods of the shop. The tests expect 74 to be refused once the player has the pass or its
    /// season is over, 75 to be refused once ten tiers have been bought, and 703 to be refused in
    /// season 2 but sold in season 3.
    /// </summary>
    private const int PassWithTiers = 74;
    private const int FirstTiers = 75;
    private const int PassOfNextSeason = 703;

    /// <summary>
    /// Six hours before the season ends. Adding 6 hours gives exactly 00:00 on 25 January, which
    /// already belongs to season 3, while adding 0.1 days gives 20:24, which is still season 2.
    /// </summary>
    private static readonly DateTime LastDay = new(2027, 1, 24, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no case sees the players of
    /// another one.
    /// </summary>
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;

    /// <summary>
    /// Runs ahead of each case, because the tests read BaseDataFacade.Instance and
    /// TestContent.Rules in their own process.
    /// </summary>
    public SeasonPassTests() => TestContent.Load();

    /// <summary>A player buys the pass on its last evening, claims two rewards, and returns after the end of the season.</summary>
    [Theory]
    [InlineData("2027-01-25T00:00:01", 3)]
    [InlineData("2027-02-03T12:00", 3)]
    [InlineData("2027-04-01T12:00", 4)]
    public async Task UnclaimedPassRewardsAreGivenOnceAfterTheSeason(DateTime comeback, int season)
    {
        // Declared outside the blocks because the second server's answers are compared with them.
        // Apart from these two, only the folder connects the two halves: the first server is
        // disposed before the second one opens the same store.
        int[] earned;
        UserProfileEntry before;
        await using (var server = await InnerServer.StartAsync(_store, LastDay, "--role", "Moderator"))
        {
            using var client = await TestClient.SignInAsync(server, "device");
            // Send doesn't wait for an answer, unlike the requests in BuyAsync, so the cheat has
            // to stay ahead of the purchases.
            client.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
            Assert.Equal(StatusCode.Error, await BuyAsync(client, PassOfNextSeason));
            Assert.Equal(StatusCode.Ok, await BuyAsync(client, PassWithTiers));
            Assert.Equal(StatusCode.Error, await BuyAsync(client, PassWithTiers));
            // The keys are tier ids, made of the season times 100 plus the number of the tier. The
            // free tier and the ten bought ones are therefore 201 to 211, and 212 is the first
            // that the player hasn't reached.
            earned = [.. (await GetProfileAsync(client)).BpTiers.Keys];
            // The first tier is free, and ten came with the pass.
            Assert.Equal(Enumerable.Range(201, 11), earned);
            // The free and the paid reward of a tier are claimed separately. The elements of the
            // array are evaluated from left to right, so the first claim succeeds and its
            // repetition is refused.
            foreach (var type in new[] { BattlePassRewardType.FreeReward, BattlePassRewardType.PaidReward })
                Assert.Equal([StatusCode.Ok, StatusCode.Error], [await TakeAsync(client, 202, type), await TakeAsync(client, 202, type)]);
            Assert.Equal(StatusCode.Error, await TakeAsync(client, 212, BattlePassRewardType.FreeReward));
            // Read after the claims, so that the gold from tier 202 is already included and only
            // unclaimed rewards can explain the later difference.
            before = await GetProfileAsync(client);
        }

        await using (var server = await InnerServer.StartAsync(_store, comeback))
        {
            using var client = await TestClient.SignInAsync(server, "device");
            Assert.Equal(season, (await client.RequestAsync(new PlayerMessage.InitialStateC2S())).BattlePassSeasonId);
            var greeted = await GetProfileAsync(client);
            // The profile has entered the new season and lost its points, but the last shown
            // season is still 2. This difference is what makes the next request hand out the
            // leftovers.
            Assert.Equal((season, 2, 0), (greeted.LastBpSeasonId, greeted.LastShownBpSeasonId, greeted.Resources[ResourceType.BattlePointsBP]));
            // Until then the old tiers stay beside the first tier of the new season. For the
            // return in April, that is 201 to 211 and 401, and nothing of the skipped season 3.
            Assert.Equal([.. earned, season * 100 + 1], greeted.BpTiers.Keys);

            var rewards = (await client.RequestAsync(new PlayerMessage.UpdateShownBattlePassSeasonC2S())).Rewards!;
            // Looked up by name, so that the test doesn't depend on the character's id. Single
            // fails if no character or more than one has this name.
            var oopsy = BaseDataFacade.Instance.CharacterDefs.Values.Single(static character => character.Name == "oopsy").Id;
            Assert.Contains(rewards, reward => reward!.StuffId == StuffModel.StuffId(StuffTypeCode.Character, SlotCode.InventorySelf, oopsy));
            var after = await GetProfileAsync(client);
            Assert.Contains(oopsy, after.Characters.Keys);
            Assert.Equal((season, 1), (after.LastShownBpSeasonId, after.BpTiers.Count));
            // The balance must grow by exactly the gold in the list. Gold that is given but not
            // listed, or listed but not given, breaks the equality.
            Assert.Equal(before.Resources[ResourceType.GoldKrobles] + Sum(ResourceType.GoldKrobles), after.Resources[ResourceType.GoldKrobles]);
            // 20 each for the first, ninth and eleventh tier of the pass, and 10 and 15 from free tiers. Chests may contain more.
            Assert.True(Sum(ResourceType.GoldKrobles) >= 85);

            // The first request has set the last shown season, so a repetition gives nothing. Tier
            // 203 was never claimed by hand, but its rewards were among the leftovers and its
            // claim is refused too.
            Assert.Empty((await client.RequestAsync(new PlayerMessage.UpdateShownBattlePassSeasonC2S())).Rewards!);
            Assert.Equal(StatusCode.Error, await TakeAsync(client, 203, BattlePassRewardType.FreeReward));

            // Adds up the entries for one resource, which may come from several tiers. It returns
            // 0 if the list has none.
            int Sum(ResourceType resource) =>
                rewards.Where(reward => reward!.StuffId == StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)resource))
                    .Sum(static reward => reward!.Amount);
        }
    }

    [Fact]
    public async Task PlayersInTheLobbyGetTheNewSeasonAtMidnight()
    {
        await using var server = await InnerServer.StartAsync(_store, LastDay);
        using var client = await TestClient.SignInAsync(server, "device");
        var profile = await GetProfileAsync(client);
        await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        // Only the clock changes; the client stays connected and in the lobby. The new season must
        // therefore reach it as a message instead of through a new sign-in.
        server.Now = LastDay.AddDays(1);
        // Clients send this when their quests expire.
        await client.RequestAsync(new PlayerMessage.QuestGetAllC2S());
        // Take returns null once no such message is left, so the loop ends with the latest
        // profile. If the server sent none, the profile from before the change would remain and
        // the assertion would fail.
        while (client.Take<PlayerMessage.ChangeProfileS2C>(static _ => true) is { } change)
            profile = change.Profile!;
        Assert.Equal(3, profile.LastBpSeasonId);
    }

    [Fact]
    public void TheFirstTiersOfEachSeasonCostLess()
    {
        using var player = new LobbyPlayer(LastDay, static save => save.Profile.Resources[ResourceType.GoldKrobles] = 9999);
        // With nine tiers bought, there is room for one more at the lower price. The purchase uses
        // it up, so the same good is refused right afterwards.
        player.Change(static save => save.Profile.BpTiersBought = 9);
        Assert.NotNull(player.Buy(FirstTiers));
        Assert.Null(player.Buy(FirstTiers));
        player.Now = LastDay.AddDays(1);
        // Tiers can't be bought before the new season has been shown, so this request has to come
        // before the purchase. That 75 is sold again proves that the count of bought tiers starts
        // anew.
        player.Ask(new PlayerMessage.UpdateShownBattlePassSeasonC2S());
        Assert.NotNull(player.Buy(FirstTiers));
    }

    /// <summary>The player wants a tier of the last season, whose screen was open at midnight. Their licence includes the pass of both seasons.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TiersCannotBeBoughtBeforeThePlayerHasSeenTheSeason(bool isRefreshed)
    {
        using var player = new LobbyPlayer(LastDay, static save =>
        {
            save.Profile.Resources[ResourceType.GoldKrobles] = 9999;
            // Ends nine days after LastDay, so it is valid on both sides of midnight and a missing
            // pass can't be the reason for the refusal.
            save.Profile.Licences[LicenceFlags.Vip | LicenceFlags.RoleKroblePass] = LastDay.AddDays(9);
        });
        Assert.NotNull(player.Buy(FirstTiers));
        // From 18:00 to exactly midnight. In one case the purchase is the first thing that happens
        // in the new season, in the other the world has refreshed the player before it.
        player.Pass(TimeSpan.FromHours(6));
        if (isRefreshed)
            player.World.Refresh(player.Player);
        Assert.Null(player.Buy(FirstTiers));
    }

    /// <summary>The screen of the pass was open at midnight.</summary>
    [Fact]
    public void PassesOfPastSeasonsCannotBeBought()
    {
        using var player = new LobbyPlayer(LastDay, static save => save.Profile.Resources[ResourceType.GoldKrobles] = 9999);
        player.Pass(TimeSpan.FromHours(6));
        Assert.Null(player.Buy(PassWithTiers));
        // A refused purchase must not cost anything. The pass of the new season is then sold to
        // the same player, which rules out a lack of gold as the reason.
        Assert.Equal(9999, player.Profile.Resources[ResourceType.GoldKrobles]);
        Assert.NotNull(player.Buy(PassOfNextSeason));
        Assert.Equal([3], player.Profile.BpPremiums);
    }

    [Fact]
    public void OnlyFreeRewardsAreGivenWithoutThePass()
    {
        var change = CreatePlayer();
        // The 60 points unlock two tiers after the free one, and the count of 3 below includes all
        // of them.
        change.AddBattlePoints(60);
        var season = BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[2];
        Assert.Equal(3, change.Profile.BpTiers.Count);
        // Null means that the claim was refused: the player has reached tier 201 but doesn't own
        // the pass.
        Assert.Null(SeasonPass.Take(change.Profile, 201, BattlePassRewardType.PaidReward));
        SeasonPass.Begin(change.Profile, LastDay.AddDays(1));
        // The remaining points don't count for the next season.
        Assert.Equal(0, change[ResourceType.BattlePointsBP]);
        // Begin has to come first, because it ends season 2. The expected list holds exactly the
        // free rewards of the three tiers in their order, so neither paid rewards nor the first
        // tier of season 3 may appear.
        Assert.Equal(season.Tiers.Take(3).Select(static tier => tier.FreeReward), SeasonPass.TakeLeftovers(change.Profile));
    }

    /// <summary>The player has a VIP licence with the season pass, and is away when the next season starts.</summary>
    [Theory]
    [InlineData(10, true)]
    [InlineData(0.1, false)]
    public void LicencesIncludeThePassOfASeasonThatStartedDuringAnAbsence(double days, bool hasPass)
    {
        var save = CreatePlayer().Save;
        // What counts is whether the licence was valid when season 3 started. Ten days reach to 3
        // February and include the pass; 0.1 days end at 20:24 on the last evening and don't. At
        // the upkeep, 20 days after LastDay, both have expired, hence the count of 0.
        save.Profile.Licences[LicenceFlags.Vip | LicenceFlags.RoleKroblePass] = LastDay.AddDays(days);
        ProfileUpkeep.Apply(save, LastDay.AddDays(20), TestContent.Rules);
        Assert.Equal((3, hasPass, 0), (save.Profile.LastBpSeasonId, save.Profile.BpPremiums.Contains(3), save.Profile.Licences.Count));
    }

    /// <summary>The player has completed a quest of the pass, and returns after the end of the season.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void CompletedPassQuestsAreRewardedAfterTheSeason(bool hasPass)
    {
        var definitions = BaseDataFacade.Instance.QuestClientDefs;
        using var player = new LobbyPlayer(LastDay);
        // Takes the definition of the one paid quest among the player's quests. Single fails if
        // there is none or more than one, so this also checks what a new player gets.
        var quest = definitions[player.Ask(new PlayerMessage.QuestGetAllC2S()).UserQuests!.Single(quest => definitions[quest.Id].IsPaid).Id];
        player.Change(save =>
        {
            if (hasPass)
                SeasonPass.Open(save.Profile, 2);
            var quests = save.Quests.Quests;
            // Replaced at its index, so that the other quests stay as they are. The counter equals
            // the required amount, as it would after real progress.
            quests[quests.FindIndex(other => other.Id == quest.Id)] = new() { Id = quest.Id, State = UserQuestState.Completed, Counter = quest.Amount };
        });
        player.Now = LastDay.AddDays(3);
        // Asking for the quests in the new season comes before the rewards are collected, so the
        // completed quest must still be paid after this request.
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        var rewards = player.Ask(new PlayerMessage.UpdateShownBattlePassSeasonC2S()).Rewards!;
        // Compares stuff and amount together, because tiers may give the same stuff in other
        // amounts. Without the pass, the same quest must not appear.
        Assert.Equal(hasPass, rewards.Exists(reward => (reward!.StuffId, reward.Amount) == (quest.RewardStuffId, quest.RewardStuffCount)));
        Assert.Empty(player.Ask(new PlayerMessage.UpdateShownBattlePassSeasonC2S()).Rewards!);
        Assert.DoesNotContain(
            player.Ask(new PlayerMessage.QuestGetAllC2S()).UserQuests!,
            quest => quest.State == UserQuestState.Completed && definitions[quest.Id].IsPaid);
    }

    /// <summary>Clients calculate the player's tier from the points and the current prices.</summary>
    [Fact]
    public void TiersThatGotCheaperAreUnlockedWithExistingPoints()
    {
        var save = CreatePlayer().Save;
        // Written directly into the resources instead of through AddBattlePoints, so the points
        // are there but the tier is still locked. The upkeep pays for the second tier and leaves 3
        // points.
        save.Profile.Resources[ResourceType.BattlePointsBP] = BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[2].Tiers[1].BattlePoints + 3;
        Assert.True(ProfileUpkeep.Apply(save, LastDay, TestContent.Rules));
        Assert.Equal((2, 3), (save.Profile.BpTiers.Count, save.Profile.Resources[ResourceType.BattlePointsBP]));
        // The result tells whether anything has changed. A second run on the same day finds
        // nothing to do.
        Assert.False(ProfileUpkeep.Apply(save, LastDay, TestContent.Rules));
    }

    [Fact]
    public void PointsBeyondTheLastTierGiveRepeatedRewards()
    {
        var change = CreatePlayer();
        var season = BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[2];
        // Enough for the whole season, two repeated rewards and 7 points that remain, which gives
        // the expected values 2 and 7.
        change.AddBattlePoints(season.Tiers.Sum(static tier => tier.BattlePoints) + 2 * season.FinalTier!.BattlePoints + 7);
        Assert.Equal((season.Tiers.Count, 2, 7), (change.Profile.BpTiers.Count, change.Profile.BpFinalRewards[2], change[ResourceType.BattlePointsBP]));
        // The final reward doesn't belong to a tier, so 0 is passed as the id. One of the two
        // earned rewards is taken here; with the three tiers bought below, 2 - 1 + 3 = 4 are left,
        // and they arrive as one entry at the end of the list.
        Assert.Equal(season.FinalTier.Reward, SeasonPass.Take(change.Profile, 0, BattlePassRewardType.FinalReward));
        // Each tier that is bought beyond the last one gives the same reward.
        SeasonPass.AddTiers(change.Profile, 3);
        SeasonPass.Begin(change.Profile, LastDay.AddDays(1));
        Assert.Equal(4, SeasonPass.TakeLeftovers(change.Profile)[^1].Amount);
    }

    [Fact]
    public void PointsForABoughtTierPayForTheNextRewardsAtOnce()
    {
        var change = CreatePlayer();
        var season = BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[2];
        var last = season.Tiers[^1];
        // One point short of the last tier, so its price minus 1 remains as unused points.
        change.AddBattlePoints(season.Tiers.Sum(static tier => tier.BattlePoints) - 1);
        Assert.DoesNotContain(last.Id, change.Profile.BpTiers.Keys);
        SeasonPass.AddTiers(change.Profile, 1);
        Assert.Contains(last.Id, change.Profile.BpTiers.Keys);
        // The bought tier doesn't use up those points, so they pay for final rewards immediately.
        // If the last tier cost 100 points and each final reward 30, the 99 points would give 3
        // rewards and leave 9.
        Assert.Equal(
            ((last.BattlePoints - 1) / season.FinalTier!.BattlePoints, (last.BattlePoints - 1) % season.FinalTier.BattlePoints),
            (change.Profile.BpFinalRewards[2], change[ResourceType.BattlePointsBP]));
    }

    [Fact]
    public void SeasonsAreNotShownTwiceIfTheClockWasAhead()
    {
        var profile = CreatePlayer().Profile;
        // The player has seen a season that lies a year ahead. When the clock is right again,
        // Begin must go back to season 2 and also lower the last shown season to it, so that
        // season 2 counts as seen. The second call finds nothing to change.
        SeasonPass.Begin(profile, LastDay.AddYears(1));
        SeasonPass.TakeLeftovers(profile);
        profile.LastShownBpSeasonId = profile.LastBpSeasonId;
        Assert.True(SeasonPass.Begin(profile, LastDay));
        Assert.Equal((2, 2), (profile.LastBpSeasonId, profile.LastShownBpSeasonId));
        Assert.False(SeasonPass.Begin(profile, LastDay));
    }

    /// <summary>Players don't have to restart the game for it.</summary>
    [Fact]
    public void ANewDayStartsInTheLobbyAfterAMatch()
    {
        using var thread = new ServerThread();
        using var players = PlayerStore.Open(_store);
        var clock = new TestClock { Now = LastDay };
        var world = new GameWorld(players, TestContent.Files, TestContent.Rules, thread, ServeOptions.Parse([])) { Time = clock };
        var save = NewPlayers.Create(LastDay, new Random(1));
        players.Add(AccountTypeCode.Device, "device", save);
        var player = new Player(save);
        world.Join(player, RoomTypeCode.Meta);
        // Half past midnight on 25 January. Joining the lobby for the second time, as after a
        // match, must start both the new season and the second login day.
        clock.Now = LastDay.AddHours(6.5);
        world.Join(player, RoomTypeCode.Meta);
        Assert.Equal((3, 2), (player.Profile.LastBpSeasonId, player.Profile.DailyLoginReward.TotalLoginDays));
    }

    /// <summary>It is shortly after midnight on Monday, and the player hasn't been in the lobby since.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MatchesAfterMidnightCountForTheNewSeasonAndChampionship(bool isAlreadyInMatch)
    {
        using var player = new LobbyPlayer(LastDay);
        // Asked before midnight, so the player already has a championship from the old week when
        // the match is paid.
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        player.Pass(TimeSpan.FromHours(6.1));
        // Without this join, the payment itself is the first thing that reaches the player after
        // midnight.
        if (!isAlreadyInMatch)
            player.World.Join(player.Player, RoomTypeCode.MatchMaking);
        // Krobles and score differ on purpose: the 70 expected below can only come from
        // KroblesTakenAway.
        var row = new PlayerBattleRawStatsDto { Place = 2, Score = 1, KroblesTakenAway = 70, CharacterId = player.Profile.InventorySlot.Character };
        player.World.Apply(MatchPayment.Create(player.Player, row, GameModeCode.BattleForKrobles, player.World).Change);
        player.World.Join(player.Player, RoomTypeCode.Meta);
        Assert.Equal((3, 70), (player.Profile.LastBpSeasonId, player.Player.Save.Championship!.Score));
        // The points have unlocked the second tier.
        Assert.Contains(302, player.Profile.BpTiers.Keys);
    }

    public void Dispose() => Directory.Delete(_store, recursive: true);

    /// <summary>
    /// Gives a player as of LastDay. The fixed seed makes every run start with the same player, and
    /// the upkeep brings the profile to that day before a test changes it. No store is involved.
    /// </summary>
    private static ProfileChange CreatePlayer()
    {
        var save = NewPlayers.Create(LastDay, new Random(1));
        ProfileUpkeep.Apply(save, LastDay, TestContent.Rules);
        return new ProfileChange(new Player(save));
    }

    private static async Task<UserProfileEntry> GetProfileAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;

    /// <summary>
    /// Returns the status instead of failing, because many of the tests expect a refusal.
    /// </summary>
    private static async Task<StatusCode> BuyAsync(TestClient client, int good) =>
        (await client.RequestAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = good })).Status;

    private static async Task<StatusCode> TakeAsync(TestClient client, int tier, BattlePassRewardType type) =>
        (await client.RequestAsync(new PlayerMessage.GetBattlePassRewardC2S { TierId = tier, RewardType = type })).Result;
}
