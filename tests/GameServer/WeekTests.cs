/*
 * Plays whole evenings against a real server to check gifts, quests and the balance that results
 * from them. Each evening, a client signs in, claims its gifts, plays a match and finishes quests.
 * TakePresentsAsync, TakeAsync and PlayAsync add what the server announces to _gained, and
 * CheckGainsAsync compares this sum with the change of the profile and clears it. So rewards must
 * be claimed through these helpers, after the profile from before has been read. The servers of
 * one test share the folder _store, which carries the player from one evening to the next.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>Tests the rewards of a player who plays every evening.</summary>
public sealed class WeekTests : IDisposable
{
    private const int DaysOfWeek = 7;

    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;
    /// <summary>
    /// The announced amounts by StuffId since the last check.
    /// </summary>
    private readonly Dictionary<int, int> _gained = [];

    public WeekTests() => TestContent.Load();

    /// <summary>Seven evenings in a row, and one after a week's absence.</summary>
    [Fact]
    public async Task EveryEveningHasNewGiftsAndQuests()
    {
        var monday = new DateTime(2026, 11, 2, 18, 0, 0, DateTimeKind.Utc);
        var lastQuests = new HashSet<int>();
        for (var evening = 1; evening <= DaysOfWeek + 1; evening++)
        {
            // Evenings 1 to 7 are Monday to Sunday. The eighth is 14 days after the first, which
            // leaves seven whole days without a login.
            var now = monday.AddDays(evening <= DaysOfWeek ? evening - 1 : 2 * DaysOfWeek);
            // The server of the previous evening is disposed before this one starts, so the player
            // must come from the saved files.
            await using var server = await InnerServer.StartAsync(_store, now, "--speed", "500");
            using var client = await TestClient.SignInAsync(server, "player");
            var before = await GetProfileAsync(client);
            // The gifts of each earlier evening were claimed, so only today's is open. The total
            // survives the absence, while the row of days starts over at 1 with nothing claimed.
            Assert.Equal((evening, evening - 1), (before.DailyLoginReward.TotalLoginDays, before.DailyLoginReward.LastRewardTotal));
            Assert.Equal(
                evening <= DaysOfWeek ? (evening, evening - 1) : (1, 0),
                (before.DailyLoginReward.ConsecutiveLoginDays, before.DailyLoginReward.LastRewardConsecutive));
            Assert.NotEmpty(await TakePresentsAsync(client));
            Assert.Empty(await TakePresentsAsync(client));

            var quests = await GetQuestsAsync(client);
            Assert.Equal(4, quests.Count(static quest => Is(quest, QuestType.Daily)));
            // At least one daily quest must be new, not just an old one with its counter reset. On
            // the first evening, lastQuests is empty and any untouched one will do.
            Assert.Contains(quests, quest => Is(quest, QuestType.Daily) && quest.Counter == 0 && !lastQuests.Contains(quest.Id));
            lastQuests = [.. quests.Select(static quest => quest.Id)];

            await PlayAsync(client);
            quests = await GetQuestsAsync(client);
            // One match is played each evening. On the third, a daily quest for playing therefore
            // stands at 1, and a longer one at 3.
            Assert.All(quests.Where(static quest => Definitions[quest.Id].ClientTextId == QuestDescription.Play), quest =>
                Assert.Equal(Is(quest, QuestType.Daily) ? 1 : evening, quest.Counter));
            foreach (var done in quests
                .Where(static quest => quest.State == UserQuestState.Completed && Definitions[quest.Id] is { IsVip: false, IsPaid: false }))
            {
                Assert.NotEmpty(await TakeAsync(client, done.Id));
                Assert.Empty(await TakeAsync(client, done.Id));
            }
            // A quest that isn't completed, and one that the player doesn't have.
            Assert.Empty(await TakeAsync(client, quests.First(static quest => quest.State == UserQuestState.Running).Id));
            // By now, lastQuests contains the quests of this evening, so this id is defined but
            // not active for the player.
            Assert.Empty(await TakeAsync(client, Definitions.Keys.Except(lastQuests).First()));
            await CheckGainsAsync(client, before);
        }
    }

    /// <summary>The player is online at midnight, with a completed quest and an unclaimed gift.</summary>
    [Fact]
    public async Task PlayersLoseNothingAtMidnight()
    {
        // Ten seconds before the end of a Sunday, so that the day and the week change together.
        await using var server = await InnerServer.StartAsync(_store, new DateTime(2026, 11, 8, 23, 59, 50, DateTimeKind.Utc), "--speed", "500");
        using var client = await TestClient.SignInAsync(server, "player");
        var before = await GetProfileAsync(client);
        var quests = await GetQuestsAsync(client);
        await PlayAsync(client);
        // The first match is finished before midnight. In the second, the clock jumps to Monday
        // after the player has joined, so the match begins on one day and ends on the next.
        await PlayAsync(client, () => server.Now = server.Now.AddMinutes(3));

        var questsAfterwards = await GetQuestsAsync(client);
        // Unfinished daily quests of Sunday must be gone. Completed ones may stay, because the
        // player can still claim them.
        Assert.DoesNotContain(
            questsAfterwards,
            quest => Is(quest, QuestType.Daily) && quest.State == UserQuestState.Running && quests.Any(old => old.Id == quest.Id));
        foreach (var done in questsAfterwards
            .Where(static quest => quest.State == UserQuestState.Completed && Definitions[quest.Id] is { IsVip: false, IsPaid: false }))
        {
            Assert.NotEmpty(await TakeAsync(client, done.Id));
        }
        await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        var after = await GetProfileAsync(client);
        // Both days are counted, and the gift of the first is still unclaimed, although the player
        // never signed in again.
        Assert.Equal((2, 0), (after.DailyLoginReward.TotalLoginDays, after.DailyLoginReward.LastRewardTotal));
        // 100 krobles and 5 cards for two days, and 30 and 60 krobles for two in a row.
        Assert.Equal([190, 5], (await TakePresentsAsync(client)).Select(static reward => reward.Amount));
        await CheckGainsAsync(client, before);
    }

    /// <summary>
    /// Runs after each test, when its servers have been disposed and no longer use the folder.
    /// </summary>
    public void Dispose() => Directory.Delete(_store, recursive: true);

    private static IReadOnlyDictionary<int, QuestClientInfo> Definitions => BaseDataFacade.Instance.QuestClientDefs;

    private static bool Is(UserQuestDto quest, QuestType type) => Definitions[quest.Id].Type == type;

    private static async Task<UserProfileEntry> GetProfileAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;

    private static async Task<UserQuestDto[]> GetQuestsAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.QuestGetAllC2S())).UserQuests!;

    private async Task<IReadOnlyList<StuffRewardDescription>> TakePresentsAsync(TestClient client) =>
        Gain((await client.RequestAsync(new PlayerMessage.ClaimDailyLoginRewardC2S())).Rewards);

    private async Task<IReadOnlyList<StuffRewardDescription>> TakeAsync(TestClient client, int questId) =>
        Gain((await client.RequestAsync(new PlayerMessage.QuestFinishC2S { QuestId = questId })).Rewards);

    private List<StuffRewardDescription> Gain(IEnumerable<StuffRewardDescription?>? rewards)
    {
        // A refused claim may have no list at all, which becomes an empty one. OfType also drops
        // entries that are null.
        List<StuffRewardDescription> given = [.. (rewards ?? []).OfType<StuffRewardDescription>()];
        foreach (var reward in given)
            _gained[reward.StuffId] = _gained.GetValueOrDefault(reward.StuffId) + reward.Amount;
        return given;
    }

    /// <summary>Joins a match without doing anything, which counts as played.</summary>
    /// <param name="client">The client of the player.</param>
    /// <param name="meanwhile">Called when the match has been created, before the player is ready.</param>
    private async Task PlayAsync(TestClient client, Action? meanwhile = null)
    {
        // The order matters: the battle can be joined only after the server has announced the
        // match, and it waits for the ready message before it goes on.
        await client.JoinAsync<RoomExtendDescriptor.MatchMaking>(RoomTypeCode.MatchMaking);
        await client.EnterAsync();
        await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        await client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        meanwhile?.Invoke();
        client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
        await client.EnterAsync();
        var krobles = (await client.ReceiveAsync<PlayerMessage.MatchResultsS2C>()).Reward!.DetailedActual!.Krobles!.Total;
        // The same key that gifts of krobles have, so that the earnings of a match and the gifts
        // end up in one sum.
        var stuff = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.Krobles);
        _gained[stuff] = _gained.GetValueOrDefault(stuff) + krobles;
    }

    /// <summary>Checks that the player has got exactly the announced rewards.</summary>
    private async Task CheckGainsAsync(TestClient client, UserProfileEntry before)
    {
        var after = await GetProfileAsync(client);
        // Only these two resources are compared. Other rewards, such as cards, are added to
        // _gained but not checked here.
        foreach (var resource in new[] { ResourceType.Krobles, ResourceType.GoldKrobles })
        {
            var stuff = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)resource);
            Assert.Equal(before.Resources[resource] + _gained.GetValueOrDefault(stuff), after.Resources[resource]);
        }
        // The next evening is compared with a newer profile, so amounts that are already checked
        // must not count again.
        _gained.Clear();
    }
}
