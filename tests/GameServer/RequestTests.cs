/*
 * Exercises the lobby's requests in two ways. Most asynchronous tests talk to a running
 * InnerServer through TestClient, so they also cover signing in, connections and stored players.
 * The synchronous ones use a LobbyPlayer, whose clock, save and world can be changed directly,
 * which suits rules that depend on time or on a prepared state. InitializeAsync starts one server
 * on a temporary directory before a test runs, and DisposeAsync stops it and deletes the
 * directory. Tests that need other options or a prepared player start a second server on a
 * subdirectory of the same store.
 */
using Game.Common.ABTest;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Entities.Account;
using Game.Common.Entities.Enums;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Requests;

namespace GameServer.Tests;

/// <summary>Tests the requests of the lobby. Commands for developers provide the necessary resources.</summary>
public sealed class RequestTests : IAsyncLifetime
{
    /// <summary>
    /// The test framework creates a new instance for each test case, so no two cases share players.
    /// Second servers use subdirectories of this path, which are therefore deleted with it.
    /// </summary>
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;
    /// <summary>
    /// InitializeAsync assigns this before the test body runs, so tests can use it without a check.
    /// </summary>
    private InnerServer _server = null!;

    /// <summary>
    /// The tests that send CheatMetaGameC2S use this server. A server started in a test without a
    /// role must not be expected to accept such commands.
    /// </summary>
    public async ValueTask InitializeAsync() => _server = await InnerServer.StartAsync(_store, "--role", "Moderator");

    /// <summary>
    /// Reflection finds the requests, so a newly added request type is covered without a change
    /// here. Requests are sent as their constructor leaves them, which checks that handlers cope
    /// with fields nobody has filled in.
    /// </summary>
    [Fact]
    public async Task EveryRequestGetsAReplyEvenIfItIsEmpty()
    {
        using var client = await TestClient.SignInAsync(_server, "device");
        // Deleting the account is taken out of the list and appended again, because it has to come
        // last: it removes the player whom the other requests need. AuthC2S is left out because
        // the client has already signed in.
        var requests = typeof(PlayerMessage).GetNestedTypes()
            .Where(static type => !type.IsAbstract && FindReply(type) is not null)
            .Except([typeof(PlayerMessage.AuthC2S), typeof(PlayerMessage.AccountDeleteC2S)])
            .Append(typeof(PlayerMessage.AccountDeleteC2S))
            .ToArray();
        // Without this guard, the loop would succeed without testing anything if the reflection
        // above stopped finding requests.
        Assert.True(requests.Length > 40);
        for (var i = 0; i < requests.Length; i++)
        {
            var request = (RpcPlayerMessage)Activator.CreateInstance(requests[i])!;
            // The id ties the reply to its request: the first request gets 1000, the next 1001.
            // Messages that the server pushes in between, or a late reply to another request,
            // don't match and are not mistaken for the answer.
            var id = request.RequestId = 1000 + i;
            client.Send(request);
            // The exact type is required, so a general error message or a derived type with the
            // right id would fail too.
            Assert.IsType(FindReply(requests[i])!, await client.ReceiveAsync<RpcPlayerMessage>(reply => reply.RequestId == id), exactMatch: true);
        }
        // The same device gets a different user, which proves that the last request in the list
        // really deleted the player.
        using var again = await TestClient.SignInAsync(_server, "device");
        Assert.NotEqual(client.UserId, again.UserId);
    }

    [Fact]
    public async Task ModesCanOnlyBeChosenInSlotsThatReputationHasUnlocked()
    {
        // This server has no role option, unlike the shared one, so the slots are those of an
        // ordinary new player.
        await using var server = await InnerServer.StartAsync(Path.Combine(_store, "players"));
        using var client = await TestClient.SignInAsync(server, "device");
        var slots = (await client.RequestAsync(new PlayerMessage.RefreshGmSlotsC2S())).GameModeSlots!;
        // These amounts come from the game's content. A new player reaches only the first of them,
        // 0, so the other three slots stay locked.
        Assert.Equal([0, 20, 60, 150], slots.Select(static slot => slot!.UnlockAmount));
        Assert.Equal([true, false, false, false], slots.Select(static slot => slot!.IsAvailable));
        // Both requests must agree with the slot's own IsAvailable: slot 0 accepts the mode and
        // the gift, while slots 1 to 3 refuse both, even though the mode asked for is one the slot
        // itself offers.
        foreach (var slot in slots)
        {
            var expected = slot!.IsAvailable ? StatusCode.Ok : StatusCode.Error;
            Assert.Equal(expected, (await client.RequestAsync(new PlayerMessage.ChangeGameModeC2S { GameMode = slot.CurrentGameMode })).Status);
            Assert.Equal(expected, (await client.RequestAsync(new PlayerMessage.ClaimGmSlotRewardC2S { SlotIndex = slot.Index })).Status);
        }
    }

    [Theory]
    [InlineData("User", RoomTypeCode.Tutorial, GameModeCode.Tutorial)]
    [InlineData("Admin", RoomTypeCode.MatchMaking, GameModeCode.DevMode)]
    public async Task OnlyDevelopersCanSkipTheOnboarding(string role, RoomTypeCode room, GameModeCode mode)
    {
        // Both cases use the same directory name, but each has its own parent in _store. Lessons
        // are switched on explicitly because the test depends on the onboarding.
        await using var server = await InnerServer.StartAsync(Path.Combine(_store, "newcomers"), "--lessons", "on", "--role", role);
        using var client = await TestClient.SignInAsync(server, "device");
        // The status is not checked here. What matters is the room that the player gets
        // afterwards, which shows whether the choice had an effect.
        await client.RequestAsync(new PlayerMessage.ChangeGameModeC2S { GameMode = GameModeCode.DevMode });
        // Both roles ask for MatchMaking. The User is sent to the tutorial regardless, while the
        // Admin gets the requested room with the chosen mode. The answer is awaited by its type,
        // as a message and not as a reply to a request.
        client.Send(new PlayerMessage.JoinRoomC2S { RequestedRoomType = RoomTypeCode.MatchMaking });
        var joined = (await client.ReceiveAsync<PlayerMessage.JoinRoomS2C>()).Descriptor!.Descriptor!;
        Assert.Equal((room, mode), (joined.RoomType, joined.GameModeIdent.Mode));
    }

    [Fact]
    public async Task AbTestsSplitPlayersIndependentlyOfEachOther()
    {
        await using var server = await InnerServer.StartAsync(
            Path.Combine(_store, "tested"), "--ab-tests", $"{AbTestNames.HardCurrencyLocation},{AbTestNames.WarmupCommonResources}");
        var seen = new List<(string?, WarmupCommonResourceCode)>();
        // The first device signs in twice, to show that a player stays in the same group across
        // connections.
        foreach (var device in new[] { "first", "second", "first" })
        {
            using var client = await TestClient.SignInAsync(server, device);
            // One test is read from the group in the profile, the other from its effect on the
            // initial state. A missing group becomes null, which fails the comparison below
            // instead of throwing here.
            var groups = new AbTestGroupCollection((await GetProfileAsync(client)).TestGroup);
            seen.Add((groups.TryGetValue(AbTestNames.HardCurrencyLocation, out var group) ? group : null,
                (await client.RequestAsync(new PlayerMessage.InitialStateC2S())).WarmupCommonResource));
        }
        Assert.Equal(
            [
                ("a", WarmupCommonResourceCode.WarmupCommonResource),
                ("b", WarmupCommonResourceCode.IgnoreWarmupCommonResource),
                ("a", WarmupCommonResourceCode.WarmupCommonResource),
            ],
            seen);
    }

    [Fact]
    public async Task UpgradesCostCardsAndKrobles()
    {
        using var client = await TestClient.SignInAsync(_server, "device");
        var before = await GetProfileAsync(client);
        var id = before.InventorySlot.Character;
        // A new player has no cards for the starting character. The refusal names the cards, so
        // they are what is missing first.
        Assert.Equal(UpdateInventoryStatus.NoCard, (await client.RequestAsync(new PlayerMessage.UpdateCharacterC2S { CharacterId = id })).Status);

        client.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
        // Small chests contain cards of random characters, so eventually of this one.
        const int SmallChest = 21;
        // The profile is read again after each chest, since its contents are random. Each purchase
        // must succeed, so running out of resources ends the loop with a failed assertion instead
        // of repeating forever.
        while ((await GetProfileAsync(client)).Characters[id].Cards < 2)
            Assert.Equal(StatusCode.Ok, (await client.RequestAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = SmallChest })).Status);
        // This is read after the last chest, so that whatever the chests cost or contained doesn't
        // affect the comparison with the profile after the upgrade.
        var rich = await GetProfileAsync(client);
        Assert.Equal(UpdateInventoryStatus.Success, (await client.RequestAsync(new PlayerMessage.UpdateCharacterC2S { CharacterId = id })).Status);
        var after = await GetProfileAsync(client);
        // The first upgrade leads to level 1 and uses two cards: with 3 cards before, 1 is left.
        // Chests may give more than two, so the rest is computed rather than expected to be zero.
        Assert.Equal((1, rich.Characters[id].Cards - 2), (after.Characters[id].Level, after.Characters[id].Cards));
        Assert.Equal(rich.Resources[ResourceType.Krobles] - 100, after.Resources[ResourceType.Krobles]);
    }

    [Fact]
    public async Task PlayersCannotBuyWhatTheyCannotAffordOrAlreadyHave()
    {
        const int Booster = 1;
        const int Woola = 313;
        const int Price = 600;
        using var client = await TestClient.SignInAsync(_server, "device");
        // Before the boost, the first two goods are too expensive for a new player, and -1 is the
        // id of no good. All three must give an error and not end the connection.
        foreach (var good in new[] { Booster, Woola, -1 })
            Assert.Equal(StatusCode.Error, await BuyAsync(good));

        client.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
        // The balance is taken after the boost and before the purchase, as the reference for the
        // price.
        var gold = (await GetProfileAsync(client)).Resources[ResourceType.GoldKrobles];
        Assert.Equal(StatusCode.Ok, await BuyAsync(Woola));
        // The resources were boosted, so the second attempt is refused because the character is
        // already owned.
        Assert.Equal(StatusCode.Error, await BuyAsync(Woola));
        var after = await GetProfileAsync(client);
        // The price is subtracted once although two purchases were tried. The two characters are
        // the starting one and Woola, so the refused attempt left nothing behind.
        Assert.Equal((gold - Price, 2), (after.Resources[ResourceType.GoldKrobles], after.Characters.Count));

        async Task<StatusCode> BuyAsync(int good) => (await client.RequestAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = good })).Status;
    }

    /// <summary>
    /// Each case is one name tried by a player while another is called "Thé Other". "THÉ  OTHER"
    /// counts as a duplicate of it, so neither case nor repeated spaces make a name different.
    /// Names with forbidden characters are reported as InvalidLength, the same status as for names
    /// that are too short, such as "me".
    /// </summary>
    [Theory]
    [InlineData("  Muddy Sock ", PlayerMessage.ChangeNameStatus.Success)]
    [InlineData("me", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("<b>bold", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("THÉ  OTHER", PlayerMessage.ChangeNameStatus.Duplicate)]
    // Vowel signs above and below letters are valid, but not characters that hide, cover or reverse others.
    [InlineData("ผู้เล่น", PlayerMessage.ChangeNameStatus.Success)]
    [InlineData("★ Zoë 吉 ★", PlayerMessage.ChangeNameStatus.Success)]
    [InlineData("Sock 🧦🧦", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("⚡Sock⚡", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("Muddy\u200B Sock", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("The\u0301 Other", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("\u202EkcoS", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("\u3164\u3164\u3164\u3164", PlayerMessage.ChangeNameStatus.InvalidLength)]
    [InlineData("Z\u0336\u0337\u0338\u0335algo", PlayerMessage.ChangeNameStatus.InvalidLength)]
    public async Task InvalidAndTakenNamesAreRejected(string name, PlayerMessage.ChangeNameStatus expected)
    {
        using var other = await TestClient.SignInAsync(_server, "other");
        await other.RequestAsync(new PlayerMessage.ChangeNameC2S { Name = "Thé Other" });
        using var client = await TestClient.SignInAsync(_server, "device");
        // The generated name is remembered because a rejected request must leave it unchanged.
        var before = await GetProfileAsync(client);
        Assert.Equal(expected, (await client.RequestAsync(new PlayerMessage.ChangeNameC2S { Name = name })).Status);
        // Accepted names are stored without the spaces around them: "  Muddy Sock " becomes "Muddy
        // Sock".
        Assert.Equal(expected == PlayerMessage.ChangeNameStatus.Success ? name.Trim() : before.Name, (await GetProfileAsync(client)).Name);
        // Players may change the case of their own name. The comparison that finds duplicates
        // ignores case, so it must leave out the player who asks.
        if (expected == PlayerMessage.ChangeNameStatus.Success)
            Assert.Equal(expected, (await client.RequestAsync(new PlayerMessage.ChangeNameC2S { Name = name.ToUpperInvariant() })).Status);
    }

    [Fact]
    public void GeneratedNamesCanBeKeptEvenIfAnotherPlayerHasThem()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime);
        var other = NewPlayers.Create(player.Now, new Random(1));
        // Checks the premise of the test: the same seed has to give both players the same name,
        // otherwise the request below would prove nothing about duplicates.
        Assert.Equal(player.Profile.Name, other.Profile.Name);
        player.World.Store.Add(AccountTypeCode.Device, "other", other);
        // The name is taken by the other player, yet keeping it succeeds, because it is already
        // the asking player's own. Typing the name of someone else is refused, as the test above
        // shows.
        Assert.Equal(PlayerMessage.ChangeNameStatus.Success, player.Ask(new PlayerMessage.ChangeNameC2S { Name = player.Profile.Name }).Status);
    }

    [Fact]
    public async Task ANewConnectionReplacesThePreviousOne()
    {
        // The first connection has to stay open here, since it must receive the reason why it was
        // replaced.
        using var first = await TestClient.SignInAsync(_server, "device");
        using var second = await TestClient.SignInAsync(_server, "device");
        Assert.Equal(ServerErrorCode.ConcurrentConnected, (await first.ReceiveAsync<PlayerMessage.ServerErrorF2C>()).Code);
        Assert.Equal(first.UserId, (await GetProfileAsync(second)).Id);
    }

    /// <summary>
    /// Follows one account through its life: linking, refusals, signing in from another device,
    /// deletion and linking again. The steps build on each other, so their order matters.
    /// </summary>
    [Fact]
    public async Task AccountsGiveAccessToTheirPlayerFromAnyDevice()
    {
        using var owner = await TestClient.SignInAsync(_server, "device");
        // After signing in, the server pushes the state of the account. An empty user id stands
        // for a player without one, and linking causes a second push with "me".
        Assert.Equal("", await ReceiveAccountAsync(owner));
        Assert.Equal(AccountOperationResultCode.NoError, (await LinkAsync(owner, "secret")).Status);
        Assert.Equal("me", await ReceiveAccountAsync(owner));
        // Linking the same token again and linking a different one are both refused, but with
        // different codes.
        Assert.Equal(AccountOperationResultCode.ErrorAccountSame, (await LinkAsync(owner, "secret")).Status);
        Assert.Equal(AccountOperationResultCode.ErrorAccountTypeExists, (await LinkAsync(owner, "another")).Status);

        using var other = await TestClient.SignInAsync(_server, "other device");
        Assert.Equal("", await ReceiveAccountAsync(other));
        // The type is checked as well as the token: "secret" is known, but not as an account of
        // this type.
        Assert.Equal(AccountOperationResultCode.InvalidTokenOrAccountType, (await LinkAsync(other, "secret", AccountTypeCode.SocialGoogle)).Status);
        var refusal = await LinkAsync(other, "secret");
        // The refusal contains the profile that already owns the account. UserInfoC2S finds the
        // same profile by the token, without linking or signing in.
        Assert.Equal((AccountOperationResultCode.ErrorAccountLinked, owner.UserId), (refusal.Status, refusal.LinkedProfile!.Id));
        Assert.Equal(owner.UserId, (await other.RequestAsync(new PlayerMessage.UserInfoC2S { Token = "secret" })).Profile!.Id);
        Assert.Equal(AccountOperationResultCode.UserNotExists, (await other.RequestAsync(new PlayerMessage.AccountSignInC2S { Token = "nonsense" })).Status);
        // The token of a device is no account with which others could sign in.
        Assert.Equal(
            AccountOperationResultCode.UserNotExists,
            (await other.RequestAsync(new PlayerMessage.AccountSignInC2S { AccountType = AccountTypeCode.Device, Token = "device" })).Status);
        // Signing in with the account doesn't switch the current connection. It returns a token of
        // the type Device, with which the client has to connect again to become the owner.
        var reply = await other.RequestAsync(new PlayerMessage.AccountSignInC2S { Token = "secret" });
        Assert.Equal(AccountTypeCode.Device, reply.AccountType);

        // Afterwards three tokens are valid: the new one and the original device lead to the
        // owner, while "other device" still leads to its own player, who has no account.
        foreach (var (token, user) in new[] { (reply.Token!, owner.UserId), ("device", owner.UserId), ("other device", other.UserId) })
        {
            using var again = await TestClient.SignInAsync(_server, token);
            Assert.Equal(user, again.UserId);
            Assert.Equal(user == owner.UserId ? "me" : "", await ReceiveAccountAsync(again));
        }

        // After a player is deleted, the account can be linked again.
        using var last = await TestClient.SignInAsync(_server, "device");
        Assert.Equal(AccountOperationResultCode.NoError, (await last.RequestAsync(new PlayerMessage.AccountDeleteC2S())).Status);
        // The token issued for the deleted player still lets a client sign in, but as a new
        // player. Linking "secret" then succeeds only because the deletion released it.
        using var heir = await TestClient.SignInAsync(_server, reply.Token!);
        Assert.NotEqual(owner.UserId, heir.UserId);
        Assert.Equal(AccountOperationResultCode.NoError, (await LinkAsync(heir, "secret")).Status);

        // The type is Unknown unless a test passes another. The provider's id "me" is what
        // ReceiveAccountAsync later reads back as the user id.
        static Task<PlayerMessage.AccountLinkS2C> LinkAsync(TestClient client, string token, AccountTypeCode type = AccountTypeCode.Unknown) =>
            client.RequestAsync(new PlayerMessage.AccountLinkC2S { AccountType = type, Token = token, Parameters = new() { ["provider_account_id"] = "me" } });

        static async Task<string?> ReceiveAccountAsync(TestClient client) =>
            Assert.Single((await client.ReceiveAsync<PlayerMessage.AccountChangeS2C>()).Accounts!)!.UserId;
    }

    /// <summary>Each account takes some disk space forever.</summary>
    [Fact]
    public void NewAccountsAreLimitedPerAddress()
    {
        // The player needs a linked account first, because SignIn below uses its token.
        using var player = new LobbyPlayer(DateTime.UtcNow);
        player.Ask(new PlayerMessage.AccountLinkC2S { Token = "secret", Parameters = new() { ["provider_account_id"] = "me" } });
        Assert.Equal(AccountOperationResultCode.NoError, SignIn());
        // Uses up everything the address of this connection may still take, whatever the limit is,
        // so the test needn't know the number. The same sign-in that succeeded before must then
        // fail.
        while (player.World.NewAccounts.TryTake(player.Player.Session!.Connection.Address))
        {
        }
        Assert.Equal(AccountOperationResultCode.FatalError, SignIn());

        AccountOperationResultCode SignIn() => player.Ask(new PlayerMessage.AccountSignInC2S { Token = "secret" }).Status;
    }

    [Fact]
    public async Task AllProfilesInTheRankingCanBeViewed()
    {
        using var client = await TestClient.SignInAsync(_server, "device");
        var ranking = await client.RequestAsync(new PlayerMessage.GetChampInfoC2S { WithUsers = true });
        var group = ranking.Users!;
        // Makes sure that the loop has several profiles to compare.
        Assert.True(group.Length > 5);
        foreach (var user in group)
        {
            // The ranking and the profile must show the same id, name and avatar, so that a player
            // who taps on a rival doesn't meet somebody else.
            var profile = (await client.RequestAsync(new PlayerMessage.GetAnotherUserProfileC2S { UserId = user!.UserId })).Profile!;
            Assert.Equal((user.UserId, user.UserName, user.AvatarId), (profile.Id, profile.Name, profile.AvatarId));
        }
        // An id that belongs to nobody must lead to an error, not to an invented profile.
        Assert.Equal(StatusCode.Error, (await client.RequestAsync(new PlayerMessage.GetAnotherUserProfileC2S { UserId = -1000 })).Status);
    }

    [Fact]
    public void TheGiftForViewingModesIsAvailableAgainAfterItsPause()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime);
        // The reply says when the gift can be claimed again, and the first slot must show the same
        // time.
        var next = player.Ask(new PlayerMessage.ClaimGmSlotRewardC2S()).UpdatedExpire;
        Assert.Equal(next, player.Ask(new PlayerMessage.RefreshGmSlotsC2S()).GameModeSlots![0]!.RewardExpireTime);
        // The clock moves exactly to that time and not beyond, so the gift has to be available at
        // the very moment when its pause ends.
        player.Pass(next - player.Now);
        Assert.Equal(StatusCode.Ok, player.Ask(new PlayerMessage.ClaimGmSlotRewardC2S()).Status);
    }

    /// <summary>
    /// At the usual time a championship is running, and four days later it is not. Users is then
    /// empty but not null.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(4, false)]
    public void TheRankingIsOnlyAvailableDuringTheChampionship(int daysLater, bool isRunning)
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime.AddDays(daysLater));
        var info = player.Ask(new PlayerMessage.GetChampInfoC2S { WithUsers = true, WithDefs = true });
        Assert.Equal((isRunning, isRunning), (info.IsRunning, info.Users!.Length > 0));
        // Leagues are counted from zero, so the top one is the last index: with 5 leagues it would
        // be 4. The definitions are sent during a pause too.
        Assert.Equal(info.Def!.Leagues!.Length - 1, info.TopLeague);
    }

    /// <summary>The client shows which players were overtaken since the last visit.</summary>
    [Fact]
    public void BetterPlacesInTheChampionshipAreReportedInTheLobby()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime);
        Assert.Null(Enter());
        // The score is too low for a place, although some rivals have none yet.
        player.Change(save => Championship.Count(save, 1, player.Now));
        Assert.Null(Enter());
        player.Change(save => Championship.Count(save, 99999, player.Now));
        // Places are counted from zero. With 10 players in the league, the expected change would
        // be from 9, the last place, to 0. Entering once more reports nothing, since this change
        // has already been shown.
        Assert.Equal((player.World.Leagues[0].PlayerCount - 1, 0), Enter());
        Assert.Null(Enter());

        (int Old, int New)? Enter()
        {
            // Goes through the steps of visiting the lobby. Heard is cleared first, so that only
            // messages of this visit count, and null means that no change was reported.
            player.World.Join(player.Player, RoomTypeCode.Meta);
            player.Heard.Clear();
            player.Send(new PlayerMessage.EnterRoomC2S());
            player.Ask(new PlayerMessage.UserInfoC2S());
            return player.Heard.OfType<PlayerMessage.ChampPlaceChangedS2C>().LastOrDefault() is { } change ? (change.PlaceOld, change.PlaceNew) : null;
        }
    }

    [Fact]
    public void ProgressOfQuestsIsSentToTheClient()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime);
        // Each change of the save is followed by a push of the quest: first with the counter 0
        // when it is added, then with 1 after the match has been counted. Pushes of other quests
        // are filtered out below.
        player.Change(static save => save.Quests.Quests.Add(new UserQuestDto { Id = 2, State = UserQuestState.Running }));
        player.Change(static save => QuestCounting.CountMatch(save, new PlayerBattleRawStatsDto { CharacterId = 1 }, GameModeCode.BattleForKrobles));
        player.Ask(new PlayerMessage.UserInfoC2S());
        Assert.Equal(
            [0, 1],
            player.Heard.OfType<PlayerMessage.QuestUpdatedS2C>().Select(static push => push.UserQuest)
                .Where(static quest => quest.Id == 2)
                .Select(static quest => (int)quest.Counter));
    }

    [Fact]
    public void PassAvatarsRequireAPass()
    {
        using var player = new LobbyPlayer(InnerServer.UsualTime);
        // The avatar is looked up in the content by how its group is unlocked, so the test doesn't
        // depend on a particular id.
        var picture = BaseDataFacade.Instance.AvatarsDef.AvatarsGroupDefs
            .Find(static group => group.UnlockType == AvatarsGroupUnlockType.BattlePass)!.AvatarId[0];
        Assert.Equal(StatusCode.Error, player.Ask(new PlayerMessage.SetAvatarC2S { AvatarId = picture }).Status);
        player.Change(static save => save.Profile.BpPremiums.Add(1));
        Assert.Equal(StatusCode.Ok, player.Ask(new PlayerMessage.SetAvatarC2S { AvatarId = picture }).Status);
        Assert.Equal(picture, player.Profile.AvatarId);
    }

    [Fact]
    public async Task VideosAreRewardedOnceAndWithADailyLimit()
    {
        using var client = await TestClient.SignInAsync(_server, "device");
        var krobles = (await GetProfileAsync(client)).Resources[ResourceType.Krobles];
        var paid = await client.RequestAsync(new PlayerMessage.ClaimBattleBonusC2S { VideoId = "first" });
        Assert.Equal(AdRewardResultCode.Success, paid.Result);
        // The expected balance is added up from the replies, so the test holds for any size of
        // reward.
        krobles += paid.Krobles;
        // The reward equals the whole balance, because a new player starts without battle points.
        Assert.Equal(paid.Bp, (await GetProfileAsync(client)).Resources[ResourceType.BattlePointsBP]);

        // A new connection shows that used videos are remembered with the player and not with the
        // connection. An id also counts as used for the other kind of reward, and an empty one is
        // refused.
        using var again = await TestClient.SignInAsync(_server, "device");
        Assert.Equal(AdRewardResultCode.VideoServiceError, (await again.RequestAsync(new PlayerMessage.ClaimBattleBonusC2S { VideoId = "first" })).Result);
        Assert.Equal(AdRewardResultCode.VideoServiceError, (await again.RequestAsync(new PlayerMessage.RefillTreasuryC2S { VideoId = "first" })).Result);
        Assert.Equal(AdRewardResultCode.VideoServiceError, (await again.RequestAsync(new PlayerMessage.ClaimBattleBonusC2S { VideoId = "" })).Result);
        Assert.Equal(krobles, (await GetProfileAsync(again)).Resources[ResourceType.Krobles]);

        PlayerMessage.ClaimBattleBonusS2C last;
        var count = 1;
        // Each round uses a fresh id, "1", "2" and so on, so that only the daily limit can stop
        // it. If there were no limit, the assertion would fail when the count reaches 100.
        while ((last = await again.RequestAsync(new PlayerMessage.ClaimBattleBonusC2S { VideoId = $"{count}" })).Result == AdRewardResultCode.Success)
        {
            krobles += last.Krobles;
            Assert.True(++count < 100);
        }
        Assert.Equal(AdRewardResultCode.LimitExceeded, last.Result);
        // Every successful claim was paid in full, and the refused one paid nothing.
        Assert.Equal(krobles, (await GetProfileAsync(again)).Resources[ResourceType.Krobles]);
    }

    [Fact]
    public async Task InvitationCodesRewardBothPlayersOnce()
    {
        var store = Path.Combine(_store, "players");
        Directory.CreateDirectory(store);
        TestContent.Load();
        // The friend is stored before the server starts, and the block closes the store before the
        // server opens the same directory.
        using (var players = PlayerStore.Open(store))
        {
            var save = NewPlayers.Create(InnerServer.UsualTime, new Random(1));
            // This friend has already played a match, while "never plays" is only created by
            // signing in. The difference decides below who counts for the inviter.
            save.Profile.Resources[ResourceType.BattleCount] = 1;
            players.Add(AccountTypeCode.Device, "friend", save);
        }
        await using var server = await InnerServer.StartAsync(store);
        using var client = await TestClient.SignInAsync(server, "device");
        var state = await client.RequestAsync(new PlayerMessage.InitialStateC2S());
        var code = state.ReferralCode!;
        Assert.Equal(TestContent.Rules.Gifts.FriendsPerWeek, state.ReferralCodeMaxActivationsPerWeek);
        // Players can't activate their own code. It is treated like one that doesn't exist.
        Assert.Equal(ActivateBonusCodeStatus.NotExists, await ActivateAsync(client, code));
        foreach (var name in new[] { "friend", "never plays" })
        {
            using var friend = await TestClient.SignInAsync(server, name);
            Assert.Equal(ActivateBonusCodeStatus.NotExists, await ActivateAsync(friend, "nonsense"));
            // Codes are accepted in lower case and with spaces around them, as people might type
            // them.
            Assert.Equal(ActivateBonusCodeStatus.Success, await ActivateAsync(friend, $" {code.ToLowerInvariant()} "));
            Assert.Equal(ActivateBonusCodeStatus.AlreadyActivated, await ActivateAsync(friend, code));
            Assert.Equal(300, (await GetProfileAsync(friend)).Resources[ResourceType.Krobles]);
        }
        // Both friends got their 300 krobles, but only the one with a match appears here, so
        // inviting players who never play earns nothing.
        var activation = Assert.Single((await GetProfileAsync(client)).ReferralBonus.OwnCodeActivations);
        Assert.False(activation.Value.IsReceived);
        // The first claim is paid and the second refused, so the 20 gold krobles below are the
        // reward for one friend, given once.
        foreach (var expected in new[] { StatusCode.Ok, StatusCode.Error })
            Assert.Equal(expected, (await client.RequestAsync(new PlayerMessage.ClaimReferralRewardC2S { UserId = activation.Key })).Status);
        Assert.Equal(20, (await GetProfileAsync(client)).Resources[ResourceType.GoldKrobles]);

        static async Task<ActivateBonusCodeStatus> ActivateAsync(TestClient client, string code) =>
            (await client.RequestAsync(new PlayerMessage.ActivateBonusCodeC2S { Code = code })).Status;
    }

    [Fact]
    public void InvitedFriendsCountAfterTheirFirstMatchWithAWeeklyLimit()
    {
        // A Sunday, so that one day later a new week begins.
        var sunday = new DateTime(2027, 2, 7, 12, 0, 0, DateTimeKind.Utc);
        using var player = new LobbyPlayer(sunday);
        var (world, limit) = (player.World, TestContent.Rules.Gifts.FriendsPerWeek);
        // ToArray is essential: creating a friend also adds it to the store, and a lazy sequence
        // would do so again each time it is enumerated.
        var friends = Enumerable.Range(0, limit + 2).Select(number =>
        {
            var save = NewPlayers.Create(sunday, new Random(number));
            save.InvitedBy = player.Player.Id;
            world.Store.Add(AccountTypeCode.Device, $"friend {number}", save);
            return new Player(save);
        }).ToArray();
        Assert.Equal(0, Count());
        foreach (var friend in friends)
            friend.Profile.Resources[ResourceType.BattleCount] = 1;
        // With a limit of 5, there would be 7 friends and the counts would be 0, 5 and 7. The two
        // left over are not lost but counted in the next week, which requires a limit of at least
        // 2.
        Assert.Equal(limit, Count());
        player.Pass(TimeSpan.FromDays(1));
        Assert.Equal(limit + 2, Count());

        int Count()
        {
            // All friends are counted again on each call, so the test also shows that nobody is
            // counted twice.
            foreach (var friend in friends)
                GiftRequests.CountInvited(friend, world);
            return world.FindAnywhere(player.Player.Id)!.Profile.ReferralBonus.OwnCodeActivations.Count;
        }
    }

    [Fact]
    public async Task TrophyRoadGoalsAreRewardedOnceWhenReached()
    {
        const int BigPiggyBankAndChest = 12;
        const int Pillo = 13;
        var store = Path.Combine(_store, "players");
        Directory.CreateDirectory(store);
        TestContent.Load();
        using (var players = PlayerStore.Open(store))
        {
            var save = NewPlayers.Create(InnerServer.UsualTime, new Random(1));
            // The entry marks a goal that was reached but whose reward has not been taken yet.
            save.Profile.ReachedTrGoals[BigPiggyBankAndChest] = false;
            players.Add(AccountTypeCode.Device, "device", save);
        }
        await using var server = await InnerServer.StartAsync(store);
        using var client = await TestClient.SignInAsync(server, "device");
        // The first goal exists but has not been reached, and the second doesn't exist.
        foreach (var goal in new[] { Pillo, -1 })
            Assert.Equal(StatusCode.Error, (await TakeAsync(goal)).Status);
        var given = await TakeAsync(BigPiggyBankAndChest);
        var definition = BaseDataFacade.Instance.TrophyRoadDef.GoalsByIds[BigPiggyBankAndChest];
        Assert.Equal(StatusCode.Ok, given.Status);
        // A goal has a normal and a bonus reward, and one request must give both. Only the kind is
        // compared, not the amount.
        foreach (var reward in new[] { definition.Reward, definition.BonusReward! })
            Assert.Contains(given.Rewards!, givenReward => givenReward!.StuffId == reward.StuffId);
        var after = await GetProfileAsync(client);
        // The chest may contain another character.
        var pillo = BaseDataFacade.Instance.StuffDefs[BaseDataFacade.Instance.TrophyRoadDef.GoalsByIds[Pillo].Reward.StuffId].EntityId;
        Assert.Equal((1, false), (after.Treasury!.Level, after.Characters.ContainsKey(pillo)));

        // The second attempt must fail and leave both the level of the treasury and the krobles as
        // they were.
        Assert.Equal(StatusCode.Error, (await TakeAsync(BigPiggyBankAndChest)).Status);
        Assert.Equal(
            (1, after.Resources[ResourceType.Krobles]),
            ((await GetProfileAsync(client)).Treasury!.Level, (await GetProfileAsync(client)).Resources[ResourceType.Krobles]));

        Task<PlayerMessage.GetTrophyRoadRewardS2C> TakeAsync(int goal) => client.RequestAsync(new PlayerMessage.GetTrophyRoadRewardC2S { GoalId = goal });
    }

    public async ValueTask DisposeAsync()
    {
        // The server has to stop before its directory is deleted, since it works with the files in
        // it.
        await _server.DisposeAsync();
        Directory.Delete(_store, recursive: true);
    }

    /// <summary>
    /// Climbs the base types of a request until it meets RpcRequestPlayerMessage&lt;T&gt; and
    /// returns T, the type of the reply. Messages without this ancestor give null, which is how the
    /// first test leaves them out.
    /// </summary>
    private static Type? FindReply(Type request)
    {
        for (var type = request.BaseType; type is not null; type = type.BaseType)
        {
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(RpcRequestPlayerMessage<>))
                return type.GetGenericArguments()[0];
        }
        return null;
    }

    private static async Task<UserProfileEntry> GetProfileAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;
}
