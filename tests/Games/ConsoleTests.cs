/*
 * Uses the developer tools by name in a started game and waits for the effect of each on the
 * profile, the preferences, the room or the log. Use looks the tool up among the groups that the
 * filter returns for the current room and the Admin role, so a tool can be used while the room
 * that offers it is current. xUnit creates an instance for each test, so every test starts its own
 * game, which Dispose ends.
 */
using System.Globalization;
using Client.App;
using Client.Battle;
using Client.Features;
using Client.Profile;
using Client.RateUs;
using Client.Server;
using Core.Client.UI;
using Engine;
using Engine.Ui;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Protocol;
using Lobby.Championships;
using Lobby.DevTools;
using Lobby.Purchases;
using Lobby.Quests;
using Lobby.Shop;
using Screens.Storage;

namespace Games.Tests;

/// <summary>Tests the tools for developers with a real server.</summary>
public sealed class ConsoleTests : IDisposable
{
    private readonly TestGame _game = TestGame.Start("--role", "Admin", "--speed", "2");

    private IUserProfileController Profile => _game.Client.Get<IUserProfileController>();

    private ILocalPlayerPrefs Preferences => _game.Client.Get<ILocalPlayerPrefs>();

    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    [Fact]
    public void DevelopersCanAddAndResetTheirItems()
    {
        int[] inventory = [.. Definitions.InventoryModel.UpgradableInventoryItems.Keys];
        int[] equipment = [.. Definitions.WeaponDefs.Keys, .. Definitions.PerkDefs.Keys];
        // Krobles and worn items are read before the first tool runs, because later checks compare
        // with them. The items are sorted, as the order of dictionary keys isn't something to rely
        // on.
        var krobles = Profile.Resources.GetValueOrDefault(ResourceType.Krobles);
        int[] worn = [.. Profile.CustomizationItems.Keys.Order()];

        Use("Hand All Chars", () => Profile.Characters.Count == Definitions.CharacterDefs.Count);
        // The highest level is one less than the number of requirements: with 10 entries, each
        // character must reach level 9.
        Use(
            "Boost Characters",
            () => Profile.Characters.Values.All(static character => character.Level == Definitions.CharacterUpgradeRequirementsDefs.Count - 1));
        Use("Reset Characters", () => Profile.Characters.Count == 1);
        Use("Hand All Equip", () => equipment.All(Owns));
        Use("Hand All Inventory", () => inventory.All(Owns));
        Use("Reset Hand All", () => Profile.CustomizationItems.Keys.Order().SequenceEqual(worn));
        Use("Boost Resources", () => Profile.Resources.GetValueOrDefault(ResourceType.Krobles) >= krobles + 10000);

        // The lessons are skipped first, as otherwise the condition after the reset might hold
        // from the start and prove nothing. The reply is ignored because the profile shows the
        // result.
        _game.Client.Get<IGameServerApi>().Request(new PlayerMessage.SkipMetaTutorialC2S()).Send(static _ => { });
        _game.WaitFor(() => Profile.IsMetaTutorialSkipped, "The lessons are skipped");
        Use("Reset Tutorial", () => !Profile.IsMetaTutorialSkipped && Profile.SavedMetaTutorialScenarios.Count == 0);
    }

    [Fact]
    public void DevelopersCanChooseControlAndLeaveAMatch()
    {
        // Each tool bears the text of the mode it selects. The last one leaves its mode behind,
        // which must be DevMode for the match below.
        foreach (var mode in Find(DevToolCategory.GameMode))
            Use(mode.Name, () => $"{Profile.CurrentGameMode}" == mode.Name);
        Assert.Equal(GameModeCode.DevMode, Profile.CurrentGameMode);

        // Subscribed before PLAY so that the message isn't missed. The -1 can't be mistaken for
        // the expected league if no message comes.
        var league = -1;
        using var queue = _game.Client.Get<IGameServerApi>().Subscribe<PlayerMessage.MatchMakingQueueChangedS2C>(message => league = message.League);
        Use("Set league 3");
        Use("Next location index 1");
        _game.Click("PLAY");
        _game.WaitFor(() => _game.Client.RoomController.Room is BattleRoom { Match: not null }, "The match");
        // The tool for league 3 is expected to show up as 2 in the message.
        Assert.Equal((2, 80101), (league, _game.Client.RoomController.Room!.LocationId));

        var match = ((BattleRoom)_game.Client.RoomController.Room).Match!;
        // The match can exist before it has a controlled player, whose Krobles are read next.
        _game.WaitFor(() => match.ControlledPlayer is not null && !_game.Client.Get<IGamePreloader>().IsVisible, "The player");
        var carried = match.ControlledPlayer!.Krobles;
        Use("GiveKroblesToAll", () => match.ControlledPlayer!.Krobles >= carried + 10);
        Use("Skip Tutorial");
        _game.WaitForLobby();
        // Matches aren't stored, so there is nothing to replay and the player returns to the lobby.
        var lobby = _game.Client.RoomController.Room;
        Use("Start Replay", () => _game.Client.RoomController.Room is { } room && room != lobby);
        _game.WaitForLobby();

        // The error must reach the rest of the client, whatever happens next.
        DisconnectCodes? code = null;
        // The handler must be in place before the tool raises the error.
        _game.Client.Get<IGameStateMachine>().FatalConnectionError += told => code = told;
        Use("Disconnect From Server", () => code == DisconnectCodes.AUTH_CHANGE_ACCOUNT);
    }

    [Fact]
    public void DevelopersCanResetLocalPreferences()
    {
        // The loop expects each tool to store its own name as the locale. The first tool of the
        // group is left out.
        foreach (var language in Find(DevToolCategory.Language).Skip(1))
            Use(language.Name, () => Preferences.GetString("OverriddenLocale") == language.Name);
        Use("Reset", () => !Preferences.Exists("OverriddenLocale"));

        Preferences.SetBool(RateUsPreferences.NeverShow, true);
        Preferences.SetString(RateUsPreferences.AllowedNextTime, "2100-01-01");
        // Both the flag and the date stand against the question. Resetting the cooldown must not
        // lift the flag, so the question stays forbidden until the next tool resets the
        // preferences.
        Use("Reset Rate Us Next Time Show Cooldown", () => !Preferences.IsRateUsAllowed(DateTime.Now));
        Use("Reset Rate Us Player Prefs", () => Preferences.IsRateUsAllowed(DateTime.Now));
        Use("Reset Offer Popup Cooldown", () => _game.Client.Get<IOfferStateModel>().LastOfferPopupDateTime is null);

        var (seen, quest) = (_game.Client.Get<ISeenEntitiesManager>(), _game.Client.Get<IQuestManager>().Quests[0]);
        // The number of the quest's type is reused as a category, so the two enums have to agree.
        var category = (Category)quest.Type;
        Use("Delete Seen New Markers Info", () => seen.WasSeen(category, quest.Id));
        // The quest becomes unseen while the selected character has to be seen, so simply clearing
        // all marks would fail here.
        Use("Reset New Markers Info", () => !seen.WasSeen(category, quest.Id) && seen.WasSeen(Category.Character, Profile.SelectedItems!.Character));

        var links = _game.Client.Get<IDeepLinkProvider>();
        Use("Fake DeepLink", () => links.AppDeepLinkCode == "debug");
        Use("DeepLink Force", () => links.AppDeepLinkCode != "debug");
        Use("DeepLink Set [LPP]", () => Preferences.GetString("test_deeplink").Contains("/dl/teamfight/", StringComparison.Ordinal));
        Use("DeepLink Unset [LPP]", () => !Preferences.Exists("test_deeplink"));

        // Without a condition, the check is that using the tool doesn't throw.
        Use("Debug!");
        Use("Stack Overflow!!!");
        Use("Warning!", static () => TestLog.Shared.Take().Contains("debug tools warning test text"));
        // The exception of the tool passes through Use to the caller.
        Assert.ThrowsAny<Exception>(() => Use("Exception!!!"));
    }

    /// <summary>Developers can switch the ids on and off.</summary>
    [Fact]
    public void ScreensShowIdsOnlyWhenSwitchedOn()
    {
        const string OfThings = "Debug Info(Good|Stuff)";
        const string OfQuests = "Quest Id";
        Check<QuestsViewModel>(OfQuests, OfThings, Definitions.QuestClientDefs.ContainsKey);
        Check<ShopViewModel>(OfThings, OfQuests, static id => Definitions.Shop.Goods.ContainsKey(id) || Definitions.StuffDefs.ContainsKey(id));
        Check<ChampionshipViewModel>(OfThings, OfQuests, Definitions.StuffDefs.ContainsKey);

        // The tools are switches, so each is used twice to leave it off for the next call. With
        // the other switch on, the screen must show no ids; with the wanted one on, it must show
        // at least one, and each must be known. For quests, that means none with "Debug
        // Info(Good|Stuff)", then keys of QuestClientDefs with "Quest Id".
        void Check<TViewModel>(string wanted, string other, Func<int, bool> isKnown)
            where TViewModel : class, IViewModel
        {
            Use(other);
            Assert.Empty(ReadIds<TViewModel>());
            Use(other);
            Use(wanted);
            var ids = ReadIds<TViewModel>();
            Assert.NotEmpty(ids);
            Assert.All(ids, id => Assert.True(isKnown(int.Parse(id, CultureInfo.InvariantCulture)), id));
            Use(wanted);
        }
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Searches the whole scene for labels on objects named "Id", not just the opened screen. The
    /// screen therefore gets a second to appear before the search, and half a second to go after
    /// it, so that its labels don't turn up in the next reading.
    /// </summary>
    private string[] ReadIds<TViewModel>()
        where TViewModel : class, IViewModel
    {
        var screens = _game.Client.Get<IUIManager>();
        screens.ShowView<TViewModel>();
        _game.Run(1f);
        string[] ids = [.. SceneManager.FindComponents<Label>()
            .Where(static label => label.SceneObject.Name == "Id")
            .Select(static label => label.Text)];
        screens.CloseLastView();
        _game.Run(0.5f);
        return ids;
    }

    /// <summary>
    /// An entry at level 0 doesn't count as owned.
    /// </summary>
    private bool Owns(int item) => Profile.CustomizationItems.TryGetValue(item, out var entry) && entry.Level > 0;

    private IEnumerable<IDevTool> Find(DevToolCategory category) => Groups().Single(group => group.DevToolCategory == category).Tools;

    /// <summary>
    /// Asked anew for each use, because the groups depend on the room, which changes during a test.
    /// There must be a room.
    /// </summary>
    private IReadOnlyList<CommandGroup> Groups() =>
        _game.Client.Get<IDevToolsCommandsFilter>().GetCommandGroups(_game.Client.RoomController.Room!.Type, UserRoleCode.Admin);

    /// <summary>
    /// Single makes a missing name fail, and also one that two tools share. The name also describes
    /// the wait if the condition isn't met.
    /// </summary>
    private void Use(string name, Func<bool>? whatFollows = null)
    {
        Groups().SelectMany(static group => group.Tools).Single(tool => tool.Name == name).Use();
        if (whatFollows is not null)
            _game.WaitFor(whatFollows, name);
    }
}
