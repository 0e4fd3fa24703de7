/*
 * Plays matches on an InnerServer through TestClients, and checks what they receive and what is in
 * their profiles afterwards. A typical test signs clients in, adds them with QueueAsync, takes
 * them into the match with FightAsync and waits for MatchResultsS2C. FightAsync needs a client
 * that is already queued, since it begins by waiting for the start of the match. Tests that need
 * the end of a match raise --speed, while those that need a running one leave it at its default.
 * The order and the content of result lines are also tested directly, without a server.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Account;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Enums;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;
using GameServer.Matches;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Tests;

/// <summary>Tests matches from the queue to the rewards.</summary>
public sealed class BattleTests : IDisposable
{
    /// <summary>
    /// Each test has its own instance and so its own store, and no players are left over from other
    /// tests.
    /// </summary>
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;

    [Fact]
    public async Task PlayersWhoQueueTogetherPlayTogetherAndGetRewards()
    {
        TestContent.Load();
        using (var players = PlayerStore.Open(_store))
        {
            // The friend is the account "second" and the invited player is "first". The friend is
            // added before its id is copied to InvitedBy.
            var friend = NewPlayers.Create(InnerServer.UsualTime, new Random(1));
            var invited = NewPlayers.Create(InnerServer.UsualTime, new Random(2));
            players.Add(AccountTypeCode.Device, "second", friend);
            invited.InvitedBy = friend.Profile.Id;
            // With a reputation above zero, the new total and the difference in the results can't
            // be mistaken for each other in GetPaidAsync.
            invited.Profile.Characters.Values.Single().Reputation = 15;
            players.Add(AccountTypeCode.Device, "first", invited);
        }
        await using var server = await InnerServer.StartAsync(_store, "--speed", "500");
        using var first = await TestClient.SignInAsync(server, "first");
        using var second = await TestClient.SignInAsync(server, "second");
        // Read before the match, because GetPaidAsync adds the changes to these values.
        var before = new[] { await GetProfileAsync(first), await GetProfileAsync(second) };
        await QueueAsync(first, second);
        // There is a push for each change of the queue, so those with fewer than four players are
        // skipped. The two places that the clients leave free are taken by bots.
        var queue = await first.ReceiveAsync<PlayerMessage.MatchMakingQueueChangedS2C>(static push => push.Players!.Length == 4);
        Assert.Contains(queue.Players!, player => player!.Id == second.UserId);
        Assert.All(queue.Players!, static player => Assert.True(player is { Character: not null, Boosters: not null, Badges: not null }));
        Assert.Equal([1, 2, 3, 4], queue.Players!.Select(static player => (int)player!.NetPlayerId));

        await Task.WhenAll(FightAsync(first), FightAsync(second));
        var after = new[] { await GetPaidAsync(first, before[0]), await GetPaidAsync(second, before[1]) };
        // Players with the same place see themselves first, so the order may differ.
        Assert.Equal(after[0].Select(static row => (row!.Place, row.ProfileId)).Order(), after[1].Select(static row => (row!.Place, row.ProfileId)).Order());
        Assert.Contains(after[0], row => row!.ProfileId == second.UserId);
        // The finished match of the invited player is counted in the profile of the friend.
        Assert.Contains(first.UserId, (await GetProfileAsync(second)).ReferralBonus.OwnCodeActivations.Keys);
        await first.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
    }

    [Fact]
    public async Task TwentyPlayersFillFiveMatches()
    {
        await using var server = await InnerServer.StartAsync(_store);
        // Four players make a match, so twenty clients fill 20 / 4 = 5 of them and leave no place
        // for a bot.
        var clients = await Task.WhenAll(Enumerable.Range(0, 20).Select(number => TestClient.SignInAsync(server, $"player {number}")));
        await QueueAsync(clients);
        var matches = await Task.WhenAll(clients.Select(async client =>
        {
            await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
            var match = await client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
            client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
            await client.ReceiveAsync<PlayerMessage.StateMsg>();
            // Players without a win get a location with weaker enemies.
            Assert.Equal(TestContent.Rules.FindMode(GameModeIdent.DefaultFor(GameModeCode.BattleForKrobles))!.FirstLocationId, match.Descriptor!.LocationId);
            // The sorted ids identify the match: its four clients build the same string, of which
            // Distinct keeps one.
            return string.Join(' ', match.Players!.Select(static player => player!.Id).Order());
        }));
        Assert.Equal(5, matches.Distinct().Count());
        // The ids from all matches must be exactly those of the clients, so nobody is missing,
        // nobody is in two matches and no bot has taken a place.
        Assert.Equal(
            clients.Select(static client => client.UserId).Order(),
            matches.Distinct().SelectMany(static match => match.Split(' ')).Select(long.Parse).Order());
        Array.ForEach(clients, static client => client.Dispose());
    }

    [Fact]
    public async Task PlayersStayInTheMatchAfterANetworkPauseOfHalfAMinute()
    {
        const int Seconds = 30;
        const int TicksPerSecond = 10;
        await using var server = await InnerServer.StartAsync(_store);
        using var client = await TestClient.SignInAsync(server, "player");
        await QueueAsync(client);
        await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        await client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
        await client.ReceiveAsync<PlayerMessage.StateMsg>();
        // After the pause, everything arrives at once. The client only gives up after a longer one.
        var formatter = new PlayerMessageProtoFormatter();
        var input = formatter.Format(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [] });
        // For each of the 30 seconds, ten inputs are followed by a ping. All 300 inputs and 30
        // pings go out as one block of bytes.
        client.SendBytes([.. Enumerable.Range(1, Seconds).SelectMany(second =>
            Enumerable.Repeat(input, TicksPerSecond)
                .SelectMany(static packet => packet)
                .Concat(formatter.Format(new PlayerMessage.PingDtoA2A { RequestId = second })))]);
        // The reply to the last ping shows that the server has worked through the whole block and
        // kept the connection. The profile request after it shows that the connection is still
        // usable.
        await client.ReceiveAsync<PlayerMessage.PingDtoA2A>(static pong => pong.RequestId == Seconds);
        Assert.Equal(client.UserId, (await GetProfileAsync(client)).Id);
    }

    [Fact]
    public async Task OtherPlayersSeeEquipmentAndStickers()
    {
        const int VipGood = 81;
        const int CakeGood = 411;
        const int Cake = 4002;
        await using var server = await InnerServer.StartAsync(_store, "--role", "Moderator");
        using var first = await TestClient.SignInAsync(server, "first");
        using var second = await TestClient.SignInAsync(server, "second");
        first.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
        // Each purchase is awaited and must succeed before the pedestal is selected.
        foreach (var good in new[] { VipGood, CakeGood })
            Assert.Equal(StatusCode.Ok, (await first.RequestAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = good })).Status);
        // The pedestal is set for one character, so it has to be the one with which the player
        // will fight.
        var character = (await GetProfileAsync(first)).InventorySlot.Character;
        await first.RequestAsync(
            new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [InventoryItemType.Pedestal] = Cake }, TargetCharacterId = character });
        await QueueAsync(first, second);
        // Sent after QueueAsync has finished, when both clients are in the same queue.
        first.Send(new PlayerMessage.ShowStickerC2S { StickerId = MatchmakingStickerCode.heart });
        await second.ReceiveAsync<PlayerMessage.ShowStickerS2C>(push => (push.UserId, push.StickerId) == (first.UserId, MatchmakingStickerCode.heart));
        await second.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        var match = await second.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        // Looks at the first player through the data that the second one receives, since a
        // player's own profile wouldn't show what others see.
        var seen = match.Players!.Single(player => player!.Id == first.UserId)!;
        Assert.Equal((Cake, UserBadgesFlags.VipPass), (seen.Character!.Pedestal, seen.Badges!.Flags));
    }

    [Fact]
    public async Task PlayersWhoLeaveTheQueueAreReplaced()
    {
        await using var server = await InnerServer.StartAsync(_store);
        using var first = await TestClient.SignInAsync(server, "first");
        using var second = await TestClient.SignInAsync(server, "second");
        Assert.Equal(4, (await first.JoinAsync<RoomExtendDescriptor.MatchMaking>(RoomTypeCode.MatchMaking)).MatchmakingDelay);
        await second.JoinAsync<RoomExtendDescriptor.MatchMaking>(RoomTypeCode.MatchMaking);
        // Before anybody has entered the queue, because bots join from then on.
        await second.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        await first.EnterAsync();
        // Waits until the queue is full without the second player, whose place has to go to a bot.
        // Pushes with fewer players are skipped.
        await first.ReceiveAsync<PlayerMessage.MatchMakingQueueChangedS2C>(push =>
            push.Players!.Length == 4 && push.Players.All(player => player!.Id != second.UserId));
    }

    /// <summary>Bots are chosen for the level of the players in the queue.</summary>
    [Fact]
    public async Task BotsLeaveTheQueueWithItsLastPlayer()
    {
        await using var server = await InnerServer.StartAsync(_store);
        using var first = await TestClient.SignInAsync(server, "first");
        using var second = await TestClient.SignInAsync(server, "second");
        await first.JoinAsync<RoomExtendDescriptor.MatchMaking>(RoomTypeCode.MatchMaking);
        await first.EnterAsync();
        // The two entries are the first player and a bot.
        var queue = await first.ReceiveAsync<PlayerMessage.MatchMakingQueueChangedS2C>(static push => push.Players!.Length == 2);
        await first.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);

        await second.JoinAsync<RoomExtendDescriptor.MatchMaking>(RoomTypeCode.MatchMaking);
        await second.EnterAsync();
        var others = (await second.ReceiveAsync<PlayerMessage.MatchMakingQueueChangedS2C>()).Players!.Select(static player => player!.Id);
        // The second player may get bots too, but neither the first player nor the bot from the
        // first queue. A bot that had stayed behind would be in both lists.
        Assert.Empty(others.Intersect(queue.Players!.Select(static player => player!.Id)));
    }

    [Fact]
    public async Task DisconnectedPlayersCanRejoinTheirMatchUntilTheyReturnToTheLobby()
    {
        // At normal speed, so that the match is still running when the player returns, even on a busy machine.
        await using var server = await InnerServer.StartAsync(_store);
        // The end of this block disposes the client during the match, without a request for
        // another room.
        using (var lost = await TestClient.SignInAsync(server, "lost"))
        {
            await QueueAsync(lost);
            await FightAsync(lost);
        }
        using var back = await TestClient.SignInAsync(server, "lost");
        // With RoomTypeCode.Null the client doesn't name a room, and the server chooses it. It is
        // the running match here, but the lobby further down, once the player has gone there.
        var battle = await back.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Null);
        Assert.Contains(battle.Players!, player => player!.Id == back.UserId);
        back.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
        await back.ReceiveAsync<PlayerMessage.StateMsg>();
        await back.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        await back.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Null);
        // A match that the player has left before its end isn't counted.
        Assert.Equal(0, (await GetProfileAsync(back)).Resources[ResourceType.BattleCount]);
    }

    /// <summary>Players can't save their boosters by leaving bad matches.</summary>
    [Fact]
    public async Task LeavingAMatchUsesUpBoosters()
    {
        await using var server = await InnerServer.StartAsync(_store, "--role", "Moderator");
        using var client = await TestClient.SignInAsync(server, "first");
        client.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
        await client.RequestAsync(new PlayerMessage.BattleBoosterOperationC2S { BoosterType = BattleBoosterType.KroblesInsurance });
        // Read after the booster has been activated, so its price isn't part of the difference
        // that is checked at the end.
        var before = await GetProfileAsync(client);
        Assert.Single(before.ActiveBattleBoosters);
        // Boosters are kept if the player has never joined the match.
        await QueueAsync(client);
        // The match has started, but the client goes to the lobby instead of joining it. This also
        // takes the StartMatchS2C of the first match, so that FightAsync waits for that of the
        // second.
        await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        Assert.Single((await GetProfileAsync(client)).ActiveBattleBoosters);

        await QueueAsync(client);
        // The first state of the match already has to contain the insurance, and for one player
        // only.
        var match = await FightAsync(client);
        // Clients show the insurance by this flag.
        Assert.Single(match.EntityDtos!, static record => record is ProfileDataDto { HasInsurance: true });
        // Boosters can't be activated during a match.
        var late = await client.RequestAsync(new PlayerMessage.BattleBoosterOperationC2S { BoosterType = BattleBoosterType.KroblesPercentLvl1 });
        Assert.NotEqual(StatusCode.Ok, late.Status);
        await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        var after = await GetProfileAsync(client);
        Assert.Empty(after.ActiveBattleBoosters);
        // The gold is the same as before: the used booster isn't paid back, and the one that was
        // refused during the match isn't charged.
        Assert.Equal(before.Resources[ResourceType.GoldKrobles], after.Resources[ResourceType.GoldKrobles]);
    }

    /// <summary>The match is created when the queue is full, but players can choose boosters until they join it.</summary>
    [Fact]
    public async Task BoostersBoughtAfterOtherPlayersHaveJoinedTheMatchStillCount()
    {
        await using var server = await InnerServer.StartAsync(_store, "--role", "Moderator");
        using var first = await TestClient.SignInAsync(server, "first");
        using var second = await TestClient.SignInAsync(server, "second");
        first.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
        await QueueAsync(first, second);
        await first.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        await second.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        // The second player joins before the first buys anything, so the match already has a
        // player when the booster is activated.
        await second.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        second.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });

        var bought = await first.RequestAsync(new PlayerMessage.BattleBoosterOperationC2S { BoosterType = BattleBoosterType.KroblesInsurance });
        Assert.Equal(StatusCode.Ok, bought.Status);
        // The first player hasn't joined the match and still gets changes of the queue, which must
        // now show the booster. The second player has to remain in it.
        var queue = await first.ReceiveAsync<PlayerMessage.MatchMakingQueueChangedS2C>(push =>
            push.Players!.Any(player => player!.Id == first.UserId && player.Boosters!.Contains(BattleBoosterType.KroblesInsurance)));
        Assert.Contains(queue.Players!, player => player!.Id == second.UserId);
        await first.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        first.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
        var match = await first.ReceiveAsync<PlayerMessage.StateMsg>();
        // Single fails if another player has the insurance too, so this also checks that the
        // booster wasn't given to the wrong one.
        Assert.Equal(first.UserId, match.EntityDtos!.OfType<ProfileDataDto>().Single(static player => player.HasInsurance).Id);
    }

    /// <summary>Bots must not earn rewards for the player in the other matches.</summary>
    [Fact]
    public async Task PlayersWhoStartSeveralMatchesAreOnlyRewardedForOne()
    {
        await using var server = await InnerServer.StartAsync(_store, "--speed", "500");
        using var client = await TestClient.SignInAsync(server, "first");
        await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
        await client.EnterAsync();
        await client.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S());
        // Each pass declares the player ready and moves the server's clock on by five seconds. No
        // match is joined in between, so several can be started for the same player.
        for (var i = 0; i < 3; i++)
        {
            await client.RequestAsync(new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady });
            server.Now += TimeSpan.FromSeconds(5);
        }
        await FightAsync(client);
        await client.ReceiveAsync<PlayerMessage.MatchResultsS2C>();
        // The count would be higher if the matches that the player hasn't joined were rewarded
        // too.
        Assert.Equal(1, (await GetProfileAsync(client)).Resources[ResourceType.BattleCount]);
    }

    /// <summary>A bot plays for such a player.</summary>
    [Fact]
    public async Task PlayersWhoAreNeverReadyGetResultsButNoRewards()
    {
        await using var server = await InnerServer.StartAsync(_store, "--speed", "500");
        using var first = await TestClient.SignInAsync(server, "first");
        using var lazy = await TestClient.SignInAsync(server, "lazy");
        await QueueAsync(first, lazy);
        // The second client joins the room as in FightAsync, but never sends a ReadyMsg. Both run
        // side by side, so that the first player doesn't wait for the lazy one.
        await Task.WhenAll(FightAsync(first), JoinAsync());
        await first.ReceiveAsync<PlayerMessage.MatchResultsS2C>();
        // The reward is present but contains no krobles, and the match isn't counted in the lazy
        // player's profile. The first player's match counts as usual.
        Assert.Equal(0, (await lazy.ReceiveAsync<PlayerMessage.MatchResultsS2C>()).Reward!.DetailedActual!.Krobles!.Total);
        Assert.Equal(1, (await GetProfileAsync(first)).Resources[ResourceType.BattleCount]);
        Assert.Equal(0, (await GetProfileAsync(lazy)).Resources[ResourceType.BattleCount]);

        async Task JoinAsync()
        {
            await lazy.ReceiveAsync<PlayerMessage.StartMatchS2C>();
            await lazy.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        }
    }

    [Fact]
    public void ResultsContainTheStatisticsOfThePlayer()
    {
        // All numbers differ, so a value that is copied into the wrong field is noticed.
        var line = MatchHost.Describe(
            new() { ProfileId = 1, Place = 2, Score = 3, KroblesTakenAway = 4, ZombiesKilled = 5, KillAssists = 6, MaxKrobles = 7 }, isBot: true);
        Assert.Equal((1L, 2, 3, 4), (line.ProfileId, line.Place, line.Score, line.TransferredKrobles));
        Assert.Equal((5, 6, 7, true), (line.ZombiesKilled, line.KillAssists, line.MaxKrobles, line.IsEmbeddedBot));
    }

    /// <summary>The client shows the first line as the winner's.</summary>
    [Theory]
    [InlineData(1, new long[] { 1, 2, 3 })]
    [InlineData(2, new long[] { 2, 1, 3 })]
    [InlineData(3, new long[] { 1, 2, 3 })]
    public void PlayersWhoShareTheFirstPlaceSeeThemselvesFirst(long player, long[] order)
    {
        // Players 1 and 2 share the first place, so player 2 is moved to the front and sees 2, 1,
        // 3. Player 3 came third and sees the lines in their usual order.
        PlayerMatchResultDto[] lines = [new() { ProfileId = 1, Place = 1 }, new() { ProfileId = 2, Place = 1 }, new() { ProfileId = 3, Place = 3 }];
        Assert.Equal(order, BattleRoom.ArrangeFor(player, lines).Select(static line => line.ProfileId));
    }

    /// <summary>The other players must not be affected.</summary>
    [Fact]
    public async Task RewardsAreGivenEvenIfADeveloperHasRemovedTheCharacterOfTheMatch()
    {
        await using var server = await InnerServer.StartAsync(_store, "--speed", "50", "--role", "Admin");
        using var developer = await TestClient.SignInAsync(server, "developer");
        using var other = await TestClient.SignInAsync(server, "other");
        developer.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.HandAllCharacters });
        // The match has to be played with a character that the reset below takes away again.
        await developer.RequestAsync(new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [InventoryItemType.Character] = 2 } });
        await QueueAsync(developer, other);
        await Task.WhenAll(FightAsync(developer), FightAsync(other));
        // This has to reach the server before the match ends, or the rewards are given while the
        // character is still there. A much higher --speed could make the match too short for that.
        developer.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.ResetCharacters });
        // The first of the two messages decides, so the test fails at once if the other player has
        // to leave the room instead of getting results.
        var end = await other.ReceiveAsync<PlayerMessage>(static message => message is PlayerMessage.MatchResultsS2C or PlayerMessage.QuitRoomS2C);
        Assert.IsType<PlayerMessage.MatchResultsS2C>(end);
    }

    /// <summary>For example because the disk is full now. The next match counts the friend.</summary>
    [Fact]
    public async Task PlayersKeepTheirResultsIfAnInvitedFriendCannotBeCounted()
    {
        TestContent.Load();
        using (var players = PlayerStore.Open(_store))
        {
            var friend = NewPlayers.Create(InnerServer.UsualTime, new Random(1));
            players.Add(AccountTypeCode.Device, "friend", friend);
            var invited = NewPlayers.Create(InnerServer.UsualTime, new Random(2));
            // This id marks a friend who hasn't been counted yet. The server changes it when it
            // counts the friend, which the trigger below prevents.
            invited.InvitedBy = friend.Profile.Id;
            players.Add(AccountTypeCode.Device, "invited", invited);
        }
        // A trigger is stored in the database itself, so it also applies to the connection that
        // the server opens later.
        using (var connection = PlayerStore.Connect(PlayerStore.GetPaths(_store).Store))
        {
            // Only updates that change InvitedBy in the saved JSON are refused, so the results of
            // the player can still be stored. In SQL, a comparison with NULL isn't true, so the
            // trigger doesn't fire if either value is missing.
            PlayerStore.Run(
                connection,
                """
                CREATE TRIGGER full BEFORE UPDATE ON players WHEN json_extract(new.save, '$.InvitedBy') <> json_extract(old.save, '$.InvitedBy')
                BEGIN SELECT RAISE(ABORT, 'The disk is full'); END
                """);
        }
        await using var server = await InnerServer.StartAsync(_store, "--speed", "500");
        using var client = await TestClient.SignInAsync(server, "invited");
        await QueueAsync(client);
        await FightAsync(client);
        await client.ReceiveAsync<PlayerMessage.MatchResultsS2C>();
        // The match is stored for the player although counting the friend has failed.
        Assert.Equal(1, (await GetProfileAsync(client)).Resources[ResourceType.BattleCount]);
        // The failure must not remove the player from the room either.
        Assert.Null(client.Take<PlayerMessage.QuitRoomS2C>(static _ => true));
    }

    /// <summary>
    /// The server of a test is disposed at the end of the test method, so it has stopped before its
    /// store is deleted.
    /// </summary>
    public void Dispose() => Directory.Delete(_store, recursive: true);

    /// <summary>Adds all clients to the queue before the first one enters it, because bots join from then on.</summary>
    private static async Task QueueAsync(params TestClient[] clients)
    {
        await Task.WhenAll(clients.Select(static client => client.JoinAsync<RoomExtendDescriptor.MatchMaking>(RoomTypeCode.MatchMaking)));
        await Task.WhenAll(clients.Select(static client => client.EnterAsync()));
    }

    /// <summary>
    /// Takes a queued client into its match and returns the first state that it receives.
    /// StartMatchS2C is awaited here, so callers must not have taken it already. The ReadyMsg is
    /// needed for rewards, since a bot plays for a client that never sends it.
    /// </summary>
    private static async Task<PlayerMessage.StateMsg> FightAsync(TestClient client)
    {
        await client.ReceiveAsync<PlayerMessage.StartMatchS2C>();
        await client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
        client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
        var match = await client.ReceiveAsync<PlayerMessage.StateMsg>();
        await client.EnterAsync();
        return match;
    }

    /// <summary>Checks that the results, the profile change and the stored profile agree.</summary>
    private static async Task<IReadOnlyList<PlayerMatchResultDto?>> GetPaidAsync(TestClient client, UserProfileEntry before)
    {
        var results = await client.ReceiveAsync<PlayerMessage.MatchResultsS2C>();
        // Profiles also change for other reasons, so only the change that belongs to the battle is
        // taken.
        var change = await client.ReceiveAsync<PlayerMessage.ChangeProfileS2C>(static push => push.ChangeType == UserProfileChangeType.Battle);
        // Requested after the change has arrived, so the stored profile already contains the
        // rewards.
        var after = await GetProfileAsync(client);
        var ownResult = results.Results!.Single(row => row!.ProfileId == client.UserId)!;
        var reward = results.Reward!;
        // The krobles shown in the results have to be those that were added to the profile.
        Assert.Equal(reward.DetailedActual!.Krobles!.Total, change.Diff!.ResourcesDiff.GetValueOrDefault(ResourceType.Krobles));
        Assert.Equal(1, change.Diff.ResourcesDiff[ResourceType.BattleCount]);
        // Every total must be the old one plus its difference: 500 krobles and a difference of 30
        // must give 530. A resource that isn't in the difference must be unchanged.
        Assert.All(
            after.Resources,
            total => Assert.Equal(before.Resources[total.Key] + change.Diff.ResourcesDiff.GetValueOrDefault(total.Key), total.Value));
        // The treasury must have lost exactly what the reward says was taken from it, and the
        // results must show what is left.
        Assert.Equal(before.Treasury!.Krobles - reward.DetailedReceived!.Krobles!.ToBeSubtractedFromTreasury, after.Treasury!.Krobles);
        Assert.Equal(after.Treasury.Krobles, results.UpdatedTreasury!.Krobles);
        Assert.Equal(ownResult.Reputation, after.Characters[after.InventorySlot.Character].Reputation);
        // The result line has both the new reputation and the difference. A character that starts
        // with 15 and ends with 22 must have a difference of 7.
        Assert.Equal(ownResult.Reputation - before.Characters[after.InventorySlot.Character].Reputation, ownResult.ReputationDiff);
        // The line contains the total number of battles after this one, not just the one that was
        // added.
        Assert.Equal(after.Resources[ResourceType.BattleCount], ownResult.BattleCount);
        return results.Results!;
    }

    /// <summary>
    /// Asks the server each time, so the tests see its current profile and not an earlier one that
    /// the client was sent.
    /// </summary>
    private static async Task<UserProfileEntry> GetProfileAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;
}
