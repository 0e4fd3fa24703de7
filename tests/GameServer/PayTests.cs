/*
 * Checks what players own before and after requests that pay rewards. Two tables describe the
 * paying requests: Rows also lists the promised rewards, and Others has requests that are only
 * tested for crashes. The tests prepare a save, send requests through a LobbyPlayer with a fixed
 * clock and let Wealth turn the difference between two saves into text, which is empty if nothing
 * was gained. Further tests cover championships, requests that shouldn't pay, and long random
 * sequences of requests.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>Tests that every reward is given once and as promised, and that other requests give nothing.</summary>
public class PayTests
{
    /// <summary>
    /// Only an id that the preparation adds to the activated codes and the request then names. It
    /// needs no stored player of its own.
    /// </summary>
    private const int Friend = 77;
    private const int Season = 4;
    private const int Quest = 31;

    /// <summary>
    /// System.Text.Json skips public fields by default. A change in one would then be missing from
    /// the snapshots that the crash test compares.
    /// </summary>
    private static readonly JsonSerializerOptions WithFields = new() { IncludeFields = true };

    /// <summary>
    /// The clock of each new LobbyPlayer. Preparations count back from it, such as the start of a
    /// refill or the id of the previous championship.
    /// </summary>
    private static readonly DateTime Monday = new(2027, 4, 5, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// The keys are the names of the test cases. Requests and rewards are functions, so listing the
    /// names doesn't read the game content, and a request can use the player's current state.
    /// Changes that aren't announced as rewards stand at the end of a row, and negative amounts are
    /// things used up: converting 5 universal cards gives 5 cards of character 1 and ("universal
    /// cards", -5).
    /// </summary>
    private static readonly Dictionary<string, Row> Rows = new()
    {
        ["first matches"] = new(
            static save => save.Profile.IsTutorialRewardReceived = false,
            static _ => new PlayerMessage.ClaimTutorialRewardC2S(),
            static () => [Rules.Gifts.Lessons]),
        ["coming back"] = new(
            static save => save.Profile.ComebackReward.IsAvailable = true,
            static _ => new PlayerMessage.ClaimComebackRewardC2S(),
            static () => [Rules.Gifts.Comeback]),
        ["a login day"] = new(
            static save =>
            {
                // A new save may already have gifts waiting. They are removed so that the promised
                // one is the only one to claim.
                save.LoginGifts.Clear();
                save.LoginGifts.Add(Definitions.DailyLoginRewardDef.Main[0].Reward);
            },
            static _ => new PlayerMessage.ClaimDailyLoginRewardC2S(),
            static () => [Definitions.DailyLoginRewardDef.Main[0].Reward]),
        ["a friend"] = new(
            static save => save.Profile.ReferralBonus.OwnCodeActivations.Add(Friend, new()),
            static _ => new PlayerMessage.ClaimReferralRewardC2S { UserId = Friend },
            static () => [Rules.Gifts.Friend]),
        ["a goal of the road"] = new(
            static save => save.Profile.ReachedTrGoals.Add(1, false),
            static _ => new PlayerMessage.GetTrophyRoadRewardC2S { GoalId = 1 },
            static () => [Definitions.TrophyRoadDef.GoalsByIds[1].Reward]),
        ["a tier"] = new(
            null,
            static _ => new PlayerMessage.GetBattlePassRewardC2S { TierId = SeasonDef.Tiers[0].Id, RewardType = BattlePassRewardType.FreeReward },
            static () => [SeasonDef.Tiers[0].FreeReward]),
        ["a tier of the bought pass"] = new(
            static save => save.Profile.BpPremiums.Add(Season),
            static _ => new PlayerMessage.GetBattlePassRewardC2S { TierId = SeasonDef.Tiers[0].Id, RewardType = BattlePassRewardType.PaidReward },
            static () => [SeasonDef.Tiers[0].PaidReward]),
        ["a full pass"] = new(
            static save => save.Profile.BpFinalRewards.Add(Season, 1),
            static _ => new PlayerMessage.GetBattlePassRewardC2S { RewardType = BattlePassRewardType.FinalReward },
            static () => [SeasonDef.FinalTier!.Reward],
            ("tiers", -1)),
        ["the last season"] = new(
            static save => save.Profile.BpTiers.Add(302, new()),
            static _ => new PlayerMessage.UpdateShownBattlePassSeasonC2S(),
            static () => [Definitions.BattlePassDef.AllSeasonsTiers[302].FreeReward],
            ("tiers", -1)),
        ["a quest"] = new(
            static save =>
            {
                // An entry with this id may already exist in another state, so it is replaced
                // instead of adding a second one.
                save.Quests.Quests.RemoveAll(static quest => quest.Id == Quest);
                save.Quests.Quests.Add(new() { Id = Quest, State = UserQuestState.Completed });
            },
            static _ => new PlayerMessage.QuestFinishC2S { QuestId = Quest },
            static () => [new() { StuffId = Definitions.QuestClientDefs[Quest].RewardStuffId, Amount = Definitions.QuestClientDefs[Quest].RewardStuffCount }]),
        ["a look at the modes"] = new(
            null,
            static _ => new PlayerMessage.ClaimGmSlotRewardC2S { SlotIndex = 0 },
            static () => [Rules.Gifts.Click]),
        ["cards for anybody"] = new(
            static save => save.Profile.UniversalCards = 5,
            static _ => new PlayerMessage.ConvertUniversalCardsC2S { CharacterId = 1 },
            static () => [new() { StuffId = Definitions.StuffModel.GetStuffDef(StuffTypeCode.Character, SlotCode.InventoryCard, 1).Id, Amount = 5 }],
            ("universal cards", -5)),
        ["the present of the day"] = new(
            null,
            static player => new PlayerMessage.InAppPurchaseInternalC2S { GoodId = player.Profile.DailyReward.GoodId },
            static () => [new() { StuffId = Definitions.Shop.GetGoodById(51).StuffId, Amount = Definitions.Shop.GetGoodById(51).Amount }]),
        ["a video in the shop"] = new(
            null,
            static _ => new PlayerMessage.ClaimStoreGiftC2S { VideoId = "seen" },
            static () => [new() { StuffId = Definitions.Shop.GetGoodById(56).StuffId, Amount = Definitions.Shop.GetGoodById(56).Amount }]),
        ["a video for the piggy bank"] = new(
            static save => save.Profile.Treasury!.Krobles = 0,
            static _ => new PlayerMessage.RefillTreasuryC2S { VideoId = "seen" },
            static () => [],
            ("krobles in piggy bank", 600)),
        ["a video after a match"] = new(
            null,
            static _ => new PlayerMessage.ClaimBattleBonusC2S { VideoId = "seen" },
            static () => [],
            ("Krobles", 20), ("BattlePoints", 5), ("BattlePointsBP", 5), ("BattleAdBonuses", 3)),
        ["time"] = new(
            static save =>
            {
                // The bank starts empty and its refill began three hours before the clock, for
                // which the row expects exactly 250. The clock stands still, so asking again must
                // add nothing.
                save.Profile.Treasury!.Krobles = 0;
                save.Profile.Treasury.IsRefillingStarted = true;
                save.Profile.Treasury.StartRefillingTime = Monday.AddHours(-3);
            },
            static _ => new PlayerMessage.CheckTreasuryTimerC2S(),
            static () => [],
            ("krobles in piggy bank", 250)),
        ["a booster that isn't used"] = new(
            static save =>
            {
                // The booster is entered as active and also as bought. Deactivating it is expected
                // to bring back 13 GoldKrobles.
                save.Profile.ActiveBattleBoosters.Add(BattleBoosterType.KroblesPercentLvl1);
                save.BoughtBoosters.Add(BattleBoosterType.KroblesPercentLvl1);
            },
            static _ => new PlayerMessage.BattleBoosterOperationC2S
            {
                BoosterType = BattleBoosterType.KroblesPercentLvl1,
                OperationCode = BattleBoosterOperationCode.Deactivate,
            },
            static () => [],
            ("GoldKrobles", 13)),
    };

    // Requests that cost something, or announce their rewards in a separate message. The test of promised rewards doesn't cover them.
    private static readonly Dictionary<string, (Action<PlayerSave>? Prepare, RpcPlayerMessage Request)> Others = new()
    {
        ["a purchase"] = (static save => save.Profile.Resources[ResourceType.GoldKrobles] = 100, new PlayerMessage.InAppPurchaseInternalC2S { GoodId = 1 }),
        ["an upgrade"] = (
            static save => (save.Profile.Resources[ResourceType.Krobles], save.Profile.Characters[1].Cards) = (1000, 100),
            new PlayerMessage.UpdateCharacterC2S { CharacterId = 1 }),
        ["an insurance"] = (
            static save => save.Profile.Resources[ResourceType.GoldKrobles] = 100,
            new PlayerMessage.BattleBoosterOperationC2S
            {
                BoosterType = BattleBoosterType.KroblesInsurance,
                OperationCode = BattleBoosterOperationCode.Activate,
            }),
        ["a championship"] = (
            static save => save.Championship = new(Championship.GetId(Monday) - 1, 99999, 0, null),
            new PlayerMessage.GetChampInfoC2S { WithUsers = true }),
    };

    public static TheoryData<string> Names => [.. Rows.Keys];

    /// <summary>
    /// A name must not be in both tables. The crash test looks in Others first, so a row with the
    /// same name would never run there.
    /// </summary>
    public static TheoryData<string> AllNames => [.. Rows.Keys, .. Others.Keys];

    /// <summary>
    /// Looked up on each use and not kept in a field, so that this class can be initialised before
    /// the content is loaded.
    /// </summary>
    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    private static HostTable Rules => TestContent.Rules;

    private static BattlePassSeasonDef SeasonDef => Definitions.BattlePassDef.SeasonsByIds[Season];

    /// <summary>
    /// Compares three things: what the row promises, what the reply announces and what the save
    /// gains. The promise must match the announcement, and the announcement together with the row's
    /// other changes must match the gains. Then the same request is sent again and must give
    /// nothing.
    /// </summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void RewardsAreGivenAsPromisedAndOnlyOnce(string name)
    {
        var row = Rows[name];
        using var player = new LobbyPlayer(Monday);
        player.Change(save => row.Prepare?.Invoke(save));
        // This is a reference, not a copy. The comparison needs each request to put a new object
        // into Player.Save, because a save that is changed in place would be compared with itself
        // and show no gains.
        var before = player.Player.Save;
        var reply = player.Ask(row.CreateRequest(player));
        // Reply types have no common member for rewards, so the field is found by its name. A
        // reply without the field, or with null in it, counts as announcing nothing, which fits
        // rows such as the one for time.
        StuffRewardDescription[] given = reply.GetType().GetField("Rewards")?.GetValue(reply) is IEnumerable rewards
            ? [.. rewards.OfType<StuffRewardDescription>()]
            : [];
        var rest = new Queue<StuffRewardDescription>(given);
        foreach (var promised in row.GetRewards())
            Wealth.AssertShown(promised!, rest);
        // Whatever is left in the queue was announced without being promised.
        Assert.Empty(rest);
        var gains = Wealth.Compare(before, player.Player.Save, Monday);
        // Without this, a request that was refused would pass for a row that promises nothing.
        Assert.NotEmpty(gains);
        Assert.Equal(Wealth.Describe(given, row.Others), gains);

        before = player.Player.Save;
        // The request is created anew, because it may depend on the state after the first one,
        // such as the GoodId of the daily present.
        player.Ask(row.CreateRequest(player));
        Assert.Empty(Wealth.Compare(before, player.Player.Save, Monday));
    }

    /// <summary>After a crash at any moment, the player has the whole reward or nothing, and the client wasn't told of more.</summary>
    [Theory]
    [MemberData(nameof(AllNames))]
    public void RewardsAreGivenCompletelyOrNotAtAllWhenTheServerIsKilled(string name)
    {
        // One entry for each run, each with a new player. The number of earlier runs tells
        // AskAndKill when to strike, so the first run passes 0, the second 1 and so on, until a
        // run finishes without being killed.
        var attempts = new List<(string Before, string After, bool IsTold)>();
        for (var wasKilled = true; wasKilled;)
        {
            using var player = new LobbyPlayer(Monday);
            // Some cases need no preparation, and then the new save is used as it is.
            player.Change(save => (Others.TryGetValue(name, out var other) ? other.Prepare : Rows[name].Prepare)?.Invoke(save));
            // The whole save is kept as text, not only the player's wealth, so that half-finished
            // bookkeeping is noticed too.
            var before = Write(player);
            wasKilled = player.AskAndKill(Others.TryGetValue(name, out var listed) ? listed.Request : Rows[name].CreateRequest(player), attempts.Count);
            // Any message except a server error counts as telling the client about the reward.
            attempts.Add((before, Write(player), player.Heard.Exists(static message => message is not PlayerMessage.ServerErrorF2C)));
        }
        // The last run wasn't killed, so its save shows the complete result. Saves of different
        // players are compared as text, so new players and random rewards must come out the same
        // in each run.
        var paid = attempts[^1].After;
        // If the request changed nothing, the next check would prove nothing.
        Assert.NotEqual(attempts[^1].Before, paid);
        // A player who was told must have exactly the full result, and one who wasn't must have
        // the untouched save. A reward that is saved without any message fails as well.
        Assert.All(attempts, state => Assert.Equal(state.IsTold ? paid : state.Before, state.After));

        static string Write(LobbyPlayer player) => JsonSerializer.Serialize(player.Player.Save, WithFields);
    }

    [Fact]
    public void ChampionshipRewardsAreGivenWithTheResultOrAfterTheNextOne()
    {
        using var player = new LobbyPlayer(Monday);
        // The first request enters the player into a championship. Win relies on it, because it
        // changes the existing entry.
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        Win();
        // The championship is over, but a request without users doesn't show the result, so its
        // rewards have to wait.
        Assert.Equal("", GetGains(new PlayerMessage.GetChampInfoC2S()));
        var gains = GetGains(new PlayerMessage.GetChampInfoC2S { WithUsers = true });
        Assert.Equal(Wealth.Describe(player.Heard.OfType<PlayerMessage.ChampFinishedS2C>().Single().Rewards!), gains);
        Assert.Equal(UserProfileChangeType.Champ, GetLastReason());
        // The result was already paid, so opening the same list again gives nothing.
        Assert.Equal("", GetGains(new PlayerMessage.GetChampInfoC2S { WithUsers = true }));

        // This result is never opened. The first plain request leaves its rewards waiting. Only
        // after another championship has ended does a plain request pay them, and then without a
        // second ChampFinishedS2C.
        Win();
        Assert.Equal("", GetGains(new PlayerMessage.GetChampInfoC2S()));
        Win();
        Assert.NotEqual("", GetGains(new PlayerMessage.GetChampInfoC2S()));
        Assert.Single(player.Heard.OfType<PlayerMessage.ChampFinishedS2C>());
        // With the type of championships, the client's counters would wait until the lobby is opened again.
        Assert.Equal(UserProfileChangeType.Undefined, GetLastReason());

        // In older saves, the rewards were already given.
        player.Change(static save => save.Championship = save.Championship! with { Finished = save.Championship.Finished! with { IsDue = false } });
        Assert.Equal("", GetGains(new PlayerMessage.GetChampInfoC2S { WithUsers = true }));
        // The result is still shown, which makes it the second message, although nothing is paid
        // for it.
        Assert.Equal(2, player.Heard.OfType<PlayerMessage.ChampFinishedS2C>().Count());

        void Win()
        {
            // The score belongs to the running championship. Moving the clock by a week ends it,
            // so the next request finds a finished one.
            player.Change(static save => save.Championship = save.Championship! with { Score = 99999 });
            player.Now += TimeSpan.FromDays(7);
        }

        UserProfileChangeType GetLastReason() => player.Heard.OfType<PlayerMessage.ChangeProfileS2C>().Last().ChangeType;

        string GetGains(PlayerMessage.GetChampInfoC2S request)
        {
            // Copies are needed because the championship is removed from them, and the player's
            // own save must keep it. Without it, only what the player received is compared, not
            // the progress of the championship itself.
            var before = player.Player.Save.Copy();
            before.Championship = null;
            player.Ask(request);
            var after = player.Player.Save.Copy();
            after.Championship = null;
            return Wealth.Compare(before, after, player.Now);
        }
    }

    [Fact]
    public void OtherRequestsGiveNothing()
    {
        using var player = new LobbyPlayer(Monday);
        // Only types from Rows are left out. Requests that occur only in Others, such as
        // UpdateCharacterC2S, are tested here with their default values.
        var payingRequests = Rows.Values.Select(row => row.CreateRequest(player).GetType()).ToHashSet();
        var others = typeof(PlayerMessage).GetNestedTypes()
            .Where(type => type.Name.EndsWith("C2S", StringComparison.Ordinal) && type.BaseType!.IsGenericType && !payingRequests.Contains(type))
            .Except([typeof(PlayerMessage.AuthC2S), typeof(PlayerMessage.AccountDeleteC2S)]).ToArray();
        // If the filter stopped matching, for example after a change of the naming scheme, the
        // loop would be empty and the test would pass without testing anything.
        Assert.True(others.Length > 20);
        // Unlocks the championships.
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        // Taken after the championships are unlocked, so that this change isn't counted. It stays
        // the same for all requests, so gains can't hide between two of them.
        var before = player.Player.Save;
        foreach (var type in others)
        {
            player.Ask((RpcPlayerMessage)Activator.CreateInstance(type)!);
            // The type is part of both tuples only to name the guilty request when the check
            // fails.
            Assert.Equal((type, ""), (type, Wealth.Compare(before, player.Player.Save, Monday)));
        }
    }

    /// <summary>The requests come in any order, with any ids, and with a new video each time.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void RepeatedRequestsSoonGiveNothingMore(int seed)
    {
        using var player = new LobbyPlayer(Monday);
        // All rewards are made available in one save, so that requests can also affect each
        // other's rewards.
        player.Change(static save =>
        {
            foreach (var row in Rows.Values)
                row.Prepare?.Invoke(save);
        });
        // The seed makes a failing order repeatable. The counter gives each string field a new
        // value, so no request is refused just because its video was seen before.
        var (random, videos) = (new Random(seed), 0);
        // Three ids at the edges, the friend, and all ids of goods, characters, quests, goals and
        // tiers. Each type gets each id, including those meant for other types.
        int[] ids =
        [
            -1, 0, int.MaxValue, Friend, .. Definitions.Shop.Goods.Keys, .. Definitions.CharacterDefs.Keys, .. Definitions.QuestClientDefs.Keys,
            .. Definitions.TrophyRoadDef.GoalsByIds.Keys, .. Definitions.BattlePassDef.AllSeasonsTiers.Keys,
        ];
        var types = Rows.Values.Select(row => row.CreateRequest(player).GetType()).Distinct()
            // These exchange one thing for another.
            .Except([typeof(PlayerMessage.InAppPurchaseInternalC2S), typeof(PlayerMessage.BattleBoosterOperationC2S)]).ToArray();
        var gains = new List<string>();
        // Each round sends all pairs of type and id in a new order. Later rounds can still gain
        // something, because one reward may unlock another. The limit of 10 ends the loop if the
        // gains never stop.
        do
        {
            var before = player.Player.Save;
            var requests = types.SelectMany(type => ids.Select(id => (Type: type, Id: id))).ToArray();
            random.Shuffle(requests);
            foreach (var (type, id) in requests)
                player.Ask(Create(type, id));
            gains.Add(Wealth.Compare(before, player.Player.Save, Monday));
        }
        while (gains[^1].Length > 0 && gains.Count < 10);
        // The last round must be the empty one, so gains in three rounds give a count of 4. A
        // count of 1 means that nothing was paid at all, and 10 that the rewards went on too long.
        Assert.InRange(gains.Count, 2, 6);

        RpcPlayerMessage Create(Type type, int id)
        {
            var request = (RpcPlayerMessage)Activator.CreateInstance(type)!;
            // The two ids of the message itself keep their defaults, as they don't describe what
            // is requested.
            foreach (var field in type.GetFields().Where(static field => field.Name is not (nameof(request.RequestId) or nameof(request.PacketId))))
            {
                // Enums get a random value, strings a new video, and the rest is converted from
                // the id. For a bool, only 0 becomes false. ChangeType throws if a type can't hold
                // the id, so a field of type byte or uint would need its own case.
                field.SetValue(request, field.FieldType switch
                {
                    { IsEnum: true } kind => random.GetItems([.. Enum.GetValues(kind).Cast<object>()], 1)[0],
                    var kind when kind == typeof(string) => $"video {videos++}",
                    var kind => Convert.ChangeType(id, kind, CultureInfo.InvariantCulture),
                });
            }
            return request;
        }
    }

    /// <param name="Prepare">Makes the reward available.</param>
    /// <param name="CreateRequest">Creates the request for it.</param>
    /// <param name="GetRewards">Returns the promised rewards.</param>
    /// <param name="Others">Other changes of what the player has.</param>
    private sealed record Row(
        Action<PlayerSave>? Prepare, Func<LobbyPlayer, RpcPlayerMessage> CreateRequest, Func<IEnumerable<StuffRewardDescription?>> GetRewards,
        params (string Name, int Amount)[] Others);
}
