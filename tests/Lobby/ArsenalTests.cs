/*
 * Operates the arsenal's screens in a host without a window and checks the visible texts, the
 * models and the requests to the server. Animals supplies the scene and the player's data: a test
 * sets its properties, and SendProfile pushes them to the client. Run gives the screens time to
 * change, and Reply also lets the fake server answer the waiting requests. Open goes straight to
 * the page of a character, while some tests start from the list or the title screen to check the
 * way there or back.
 */
using Autofac;
using Client.Server;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.Arsenal;
using Lobby.Lessons;
using Lobby.TitleScreen;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The player owns 7 of 15 characters. Nappo is selected, has level 4 and a second weapon.</summary>
public sealed class ArsenalTests : IDisposable
{
    private const string MissingDiamonds = "315 diamonds to go for Jitters";
    private const string Refusal = "That may not have worked. Have a look before you try again.";

    /// <summary>
    /// Field initializers run before the constructor, so the host exists when the stage is built.
    /// Dispose takes both down in reverse order.
    /// </summary>
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Animals _animals = new();
    private readonly VisualStage _stage;

    public ArsenalTests()
    {
        // The shared log outlives each test. Lines from an earlier one would break the checks for
        // an empty log.
        TestLog.Shared.Take();
        _stage = new VisualStage(_animals.Register);
    }

    /// <summary>
    /// Searches the scene again on each use, so the labels are those of the current screen.
    /// </summary>
    private static IEnumerable<Label> Labels => SceneManager.FindComponents<Label>();

    [Fact]
    public void CharacterCardsKeepTheSelectedOrder()
    {
        _stage.Manager.ShowView<ArsenalViewModel>();
        Run();
        var byLevel = GetNames();
        Assert.Equal(["Nappo", "Dotsy", "Blotta", "Flurry", "Pillo", "Honka", "Grabbo"], byLevel[..7]);
        Assert.True(ScreenInput.IsShown("15/15") && ScreenInput.IsShown("350 ribbons"));
        ScreenInput.Click(_host, "By level");
        // The button is found by its present text, which is another one after each click. After
        // this click it reads "Lowest rank first".
        ScreenInput.Click(_host, "Highest rank first");
        Run();
        // Characters that the player doesn't own always come last.
        Assert.Equal(["Pillo", "Grabbo", "Blotta", "Flurry", "Honka", "Dotsy", "Nappo"], GetNames()[..7]);
        Assert.Equal(byLevel[7..], GetNames()[7..]);

        // The chosen order has to survive the view, so the list is closed and shown anew.
        _stage.Manager.CloseLastView();
        Run();
        _stage.Manager.ShowView<ArsenalViewModel>();
        Run();
        Assert.True(ScreenInput.IsShown("Lowest rank first"));
        Assert.Empty(TestLog.Shared.Take());

        // Relies on the labels being found in the order of their cards.
        static string[] GetNames() => [.. Labels.Where(static label => label.SceneObject.Name == "Name").Select(static label => label.Text!)];
    }

    [Fact]
    public void NewCharactersAreCountedWhenTheListIsShownAgain()
    {
        _stage.Manager.ShowView<ArsenalViewModel>();
        Run();
        Assert.True(ScreenInput.IsShown("7 of 15"));
        // The page covers the list while the profile with the new character arrives. The list has
        // to count again when it comes back.
        Open("tinka");
        _animals.Friend = "tinka";
        _animals.SendProfile();
        _stage.Manager.CloseLastView();
        Run();
        Assert.True(ScreenInput.IsShown("8 of 15"));
    }

    [Fact]
    public void LessonsScrollBackToACharacterCard()
    {
        _stage.Manager.ShowView<ArsenalViewModel>();
        Run();
        var view = _stage.Canvas.SceneObject.GetComponentInChildren<ArsenalView>()!;
        var list = view.SceneObject.GetComponentInChildren<ScrollView>()!;
        var elements = new MetaTutorialUIElementProvider(_stage.Canvas);
        // Starts at the lower end, so that the jump to the first card at position 1 can be
        // noticed.
        list.VerticalNormalizedPosition = 0f;
        elements.ArsenalScreenForceScrollToCharacter(view.ViewModel!.CurrentCharacterOrder[0]);
        Assert.Equal((1f, false), (list.VerticalNormalizedPosition, list.Enabled));
        // Gives the player control of the list again but leaves it where the lesson has scrolled
        // to.
        elements.ArsenalScreenRestoreScrollBehaviour();
        Assert.Equal((1f, true), (list.VerticalNormalizedPosition, list.Enabled));
    }

    [Fact]
    public void CharactersCanBeUpgradedWithTheKeyboard()
    {
        // Plays the server's part: the new level is pushed before the success is returned, and
        // other requests get no answer.
        _animals.Server.Answer = request =>
        {
            if (request is not PlayerMessage.UpdateCharacterC2S)
                return null;
            _animals.Level++;
            _animals.SendProfile();
            return new PlayerMessage.UpdateCharacterS2C { Status = UpdateInventoryStatus.Success };
        };
        _stage.Manager.ShowView<TitleScreenViewModel>();
        Run();
        ScreenInput.Click(_host, "Animals");
        Run();
        ScreenInput.Press(_host, Key.Enter);
        Run();
        // Two presses before the reply may send one request only, or the player would pay for two
        // levels.
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Press(_host, Key.Space);
        Reply();
        Assert.Single(_animals.Server.Sent.OfType<PlayerMessage.UpdateCharacterC2S>());
        // Levels count from 0 in the profile and from 1 on the screen: 3 has become 4, which is
        // shown as 5.
        Assert.True(ScreenInput.IsShown("Nappo <color=#FEDC34>Level 5</color>"));
        Assert.True(ScreenInput.IsShown("120"));
        ScreenInput.Press(_host, Key.Space);
        Run();
        // Upgrades can't be bought with diamonds.
        Assert.Equal((true, false), (ScreenInput.IsShown("Playing now"), ScreenInput.IsShown("35")));
    }

    [Fact]
    public void DoubleClickOnACardDoesNotBuyTheCharacter()
    {
        _stage.Manager.ShowView<ArsenalViewModel>();
        Open("jitters");
        // Just the position of the price is needed from this page, which is closed again before
        // the first click.
        var price = ScreenInput.FindPlace(SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name == "Buy").RectTransform);
        _stage.Manager.CloseLastView();
        Run();
        // The card of Jitters is in the same place as the price on the next screen.
        ScreenInput.Click(_host, price);
        // There is no Run since the first click, so this one comes while the page is still opening
        // and must not reach the price. The click after Run does.
        ScreenInput.Click(_host, price);
        Run();
        Assert.Equal((true, false), (ScreenInput.IsShown("Jitters"), ScreenInput.IsShown(MissingDiamonds)));
        ScreenInput.Click(_host, price);
        Run();
        Assert.True(ScreenInput.IsShown(MissingDiamonds));
    }

    [Theory]
    // The reply is lost, before or after the server has upgraded the character.
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void LostUpgradeRepliesShowTheActualResult(bool isDone, bool isRevealed)
    {
        _animals.Server.Answer = request =>
        {
            // Without an answer, the pushed profile is all that tells the client what happened. If
            // the level went from 3 to 4, the upgrade is shown as done; if it is still 3, the
            // player gets the message.
            _animals.Level += isDone ? 1 : 0;
            _animals.SendProfile();
            return null;
        };
        Open("nappo");
        ScreenInput.Press(_host, Key.Space);
        Reply();
        Assert.Equal((isRevealed, !isRevealed), (ScreenInput.IsShown("Nappo <color=#FEDC34>Level 5</color>"), ScreenInput.IsShown(Refusal)));
        TestLog.Shared.Take();
    }

    /// <summary>
    /// The next level costs 15 cards and 800 krobles, and each case is short of one of them by 1.
    /// The button then opens the screen where the player can get what is missing, and sends no
    /// request.
    /// </summary>
    [Theory]
    [InlineData(14, 5000, "1 more card", "Chests")]
    [InlineData(15, 799, "1 more kroble", "Earn them by playing")]
    public void UpgradeButtonLeadsToMissingCardsOrKrobles(int cards, int krobles, string missing, string screen)
    {
        (_animals.Cards, _animals.Krobles) = (cards, krobles);
        _animals.SendProfile();
        Open("nappo");
        Assert.True(ScreenInput.IsShown(missing));
        ScreenInput.Press(_host, Key.Space);
        Run();
        Assert.Empty(_animals.Server.Sent.OfType<PlayerMessage.UpdateCharacterC2S>());
        Assert.True(ScreenInput.IsShown(screen));
    }

    [Theory]
    [InlineData(StatusCode.Ok, true)]
    [InlineData(StatusCode.Error, false)]
    public void SelectingACharacterReturnsToTheLobbyUnlessRefused(StatusCode status, bool isInLobby)
    {
        _animals.Server.Answer = _ => new PlayerMessage.SelectInventoryS2C { StatusCode = status };
        // The title screen lies below the page, so there is a lobby to return to when the page
        // closes.
        _stage.Manager.ShowView<TitleScreenViewModel>();
        Open("blotta");
        ScreenInput.Click(_host, "Play as Blotta");
        Reply();
        Assert.Equal(
            _animals.Find("blotta").Id,
            _animals.Server.Sent.OfType<PlayerMessage.SelectInventoryC2S>().Single().SelectedItems![InventoryItemType.Character]);
        // The text of the button shows whether the page is still open. A refusal keeps it open and
        // puts the message on top.
        Assert.Equal((isInLobby, !isInLobby), (!ScreenInput.IsShown("Play as Blotta"), ScreenInput.IsShown(Refusal)));
        // Escape closes only the message.
        ScreenInput.Press(_host, Key.Escape);
        Run();
        Assert.Equal((isInLobby, false), (!ScreenInput.IsShown("Play as Blotta"), ScreenInput.IsShown(Refusal)));
        TestLog.Shared.Take();
    }

    [Theory]
    [InlineData(StatusCode.Ok, false)]
    // Nothing has changed, so the player can try again.
    [InlineData(StatusCode.Error, true)]
    public void AnotherWeaponCanBeEquipped(StatusCode status, bool isOpen)
    {
        _animals.Server.Answer = _ => new PlayerMessage.SelectInventoryS2C { StatusCode = status };
        Open("nappo");
        ScreenInput.Click(_host, "Weapon");
        Run();
        // Takes the weapon that is already in focus, which is the bubble blower according to the
        // request below.
        ScreenInput.Press(_host, Key.Enter);
        Reply();
        var sent = _animals.Server.Sent.OfType<PlayerMessage.SelectInventoryC2S>().Single();
        // The request names the character too, because the weapon belongs to him and not to the
        // player as a whole.
        Assert.Equal((_animals.Find("nappo").Id, FindWeapon("bubble_blower")), (sent.TargetCharacterId, sent.SelectedItems![InventoryItemType.MainWeapon]));
        Assert.Equal(isOpen, ScreenInput.IsShown("Choose one for the next match"));
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void GainsFromLevelsAreShownBesideTheRatings()
    {
        _animals.Level = 0;
        _animals.SendProfile();
        Open("nappo");
        // Gains are measured from level 0, not from the level before, so there is nothing to show
        // yet.
        Assert.Empty(GetGains());
        _animals.Level = 2;
        _animals.SendProfile();
        Run();
        Assert.Equal(["+10%", "+10%"], GetGains());
        _animals.Level = 10;
        _animals.SendProfile();
        Run();
        // Health, damage, perk, and the rage weapon.
        Assert.Equal(["+30%", "+20%", "+22%", "+20%"], GetGains());

        static string[] GetGains() => [.. Labels.Select(static label => label.Text).Where(static text => text.StartsWith('+') && text.EndsWith('%'))];
    }

    [Fact]
    public void EquippedItemsAreShown()
    {
        _animals.Level = 10;
        _animals.Carry = nappo =>
        {
            nappo.MainWeapon = FindWeapon("bubble_blower");
            nappo.RageWeapon = FindWeapon("bubble_storm");
            nappo.Perk = FindWeapon("pillow_fort");
        };
        Open("nappo");
        // The page still shows the old weapon, because Carry has been set but no profile has been
        // sent since.
        Assert.True(ScreenInput.IsShown("Water pistol"));
        _animals.SendProfile();
        Run();
        Assert.All(["Bubble blower", "Bubble storm", "Pillow fort"], static name => Assert.True(ScreenInput.IsShown(name)));
    }

    [Fact]
    public void LockedItemsShowTheirLevelAndCannotBeEquipped()
    {
        Open("nappo");
        ScreenInput.Click(_host, "Rage weapon");
        Run();
        Assert.True(ScreenInput.IsShown("Bubble storm"));
        // Nappo is shown with level 4 here, so a click on this item gives an explanation instead
        // of a request.
        ScreenInput.Click(_host, "Level 7");
        Run();
        Assert.True(ScreenInput.IsShown("A higher level opens this slot."));
        Assert.Empty(_animals.Server.Sent.OfType<PlayerMessage.SelectInventoryC2S>());
    }

    /// <summary>Level 4 unlocks Nappo's weapon slot without a new weapon. The trophy road has one, unless it was already taken.</summary>
    [Theory]
    [InlineData(false, false, "Ribbon road: 36 ribbons", "One more with 36 ribbons")]
    [InlineData(false, true, "With luck: Toy box", "One more, with luck: Toy box")]
    [InlineData(true, false, "Now you can choose.", "2 to choose from")]
    public void UnlockedSlotsShowWhereToFindAnotherWeapon(bool isOwned, bool isTaken, string expected, string expectedOnCard)
    {
        (_animals.LacksWeapon, _animals.Goals) = (!isOwned, new() { [7] = isTaken });
        // Goal 7 has been reached in all cases. While its reward is waiting, the ribbon road is
        // named as the source of the weapon; once it was taken, the chest is. With the weapon in
        // hand, neither is needed.
        _animals.SendProfile();
        _stage.Manager.ShowView<ArsenalUpgradeRewardViewModel, ArsenalUpgradeRewardModel>()!.InitializeFromRxArsenalCharacter(_animals.Find("nappo"));
        Run();
        Assert.True(ScreenInput.IsShown(isOwned ? expected : $"Not found yet: Bubble blower\n{expected}"));
        _stage.Manager.CloseLastView();
        Run();
        Open("nappo");
        Assert.True(ScreenInput.IsShown(expectedOnCard));
        ScreenInput.Click(_host, "Weapon");
        Run();
        // The list repeats the hint for a missing weapon. With both weapons owned, the text from
        // the reward screen doesn't appear here.
        Assert.Equal((!isOwned, !isOwned), (ScreenInput.IsShown(expected), ScreenInput.IsShown("Not found yet")));
    }

    [Fact]
    public void UpgradesShowTheNewSlotBeforeTheAttribute()
    {
        // Level 7 unlocks the slot for rage weapons.
        _animals.Level = 6;
        _animals.SendProfile();
        var model = _stage.Manager.ShowView<ArsenalUpgradeRewardViewModel, ArsenalUpgradeRewardModel>()!;
        model.InitializeFromRxArsenalCharacter(_animals.Find("nappo"));
        // The reward comes in two steps: first the slot, with its item type, and then the
        // attribute, with None.
        Assert.Equal(InventoryItemType.RageWeapon, model.ItemType);
        Run();
        // The second key press is ignored, because the screen is still changing.
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Press(_host, Key.Space);
        Run();
        // If the second press had counted, the reward would be over and IsInitialized false, as it
        // is after the last press below.
        Assert.Equal((InventoryItemType.None, true), (model.ItemType, model.IsInitialized));
        // 3 seconds, and 10 % more. The label counts up to this value.
        Run();
        Assert.True(ScreenInput.IsShown("3.3 s"));
        ScreenInput.Press(_host, Key.Space);
        Run();
        Assert.False(model.IsInitialized);
    }

    /// <summary>
    /// The range covers the steps between two slots, and the progress is measured up to the slot
    /// itself. The rage weapon opens at level 6, so level 5 is 2 of the 3 levels from 3 to 6,
    /// although both steps of the range are unlocked. After the last slot there is no next one, and
    /// the track is full.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 2, InventoryItemType.MainWeapon, 0f)]
    [InlineData(3, 3, 5, InventoryItemType.RageWeapon, 0f)]
    [InlineData(5, 3, 5, InventoryItemType.RageWeapon, 2f / 3f)]
    [InlineData(10, 9, 10, InventoryItemType.None, 1f)]
    public void UpgradeTrackLeadsToTheNextSlot(int level, int start, int end, InventoryItemType slot, float progress)
    {
        _animals.Level = level;
        _animals.SendProfile();
        var model = Open("nappo");
        Assert.Equal((start, end), ArsenalCharacterInfoModel.EvaluatePerksRange(level, model.RxArsenalCharacter.CharacterDef.UpgradesByLevels));
        // The end is exclusive: 3 to 5 gives the steps 3 and 4.
        Assert.Equal(Enumerable.Range(start, end - start), model.Perks.Select(static step => step.Level));
        Assert.Equal(level - start, model.Perks.Count(static step => !step.IsLocked));
        Assert.Equal((slot, progress), (model.SausageEquipmentType, model.SausageFillProgress));
    }

    [Fact]
    public void NewEquipmentIsMarkedUntilItHasBeenSeen()
    {
        var model = Open("nappo");
        Assert.Equal((false, false), (model.HaveNewWeapon, model.HaveNewPerk));
        // The item is added to the player's collection without being equipped. It is a perk, so
        // the mark for weapons has to stay off.
        _animals.Gift = FindWeapon("pillow_fort");
        _animals.SendProfile();
        Assert.Equal((false, true, 2), (model.HaveNewWeapon, model.HaveNewPerk, model.PerkCount));
        // Opening the list of perks is enough to remove the mark; nothing has to be chosen.
        ScreenInput.Click(_host, "Perk");
        Run();
        Assert.False(model.HaveNewPerk);
    }

    [Fact]
    public void CharactersStandOnTheirOwnPedestals()
    {
        var model = Open("nappo");
        _animals.Carry = static nappo => nappo.Pedestal = 4003;
        _animals.SendProfile();
        // The model knows the pedestal by its id and the page by the name of its sprite, so both
        // are checked.
        var page = _stage.Canvas.SceneObject.GetComponentInChildren<ArsenalCharacterInfoView>()!.ViewModel!;
        Assert.Equal((4003, "pedestal_3"), (model.PedestalId, page.PedestalSprite));
        // Carry changes Nappo's entry alone, so Dotsy keeps hers.
        Assert.Equal(4001, _animals.Find("dotsy").PedestalId);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Finds perks such as pillow_fort as well. It searches the items of character 1, and Single
    /// throws if the name is missing or not unique.
    /// </summary>
    private static int FindWeapon(string name) => BaseDataFacade.Instance.InventoryModel.InventoryItems.Values.OfType<ISingleCharacterSlotInventory>()
        .Single(item => ((BaseInventoryItemDef)item).Name == name && item.CharacterId == 1).Id;

    /// <summary>
    /// Needs no list below the page. The returned model follows later profiles, so tests can read
    /// it again after SendProfile.
    /// </summary>
    private ArsenalCharacterInfoModel Open(string name)
    {
        var model = _stage.Manager.ShowView<ArsenalCharacterInfoViewModel, ArsenalCharacterInfoModel>()!;
        model.InitializeFromArsenalCharacterModel(_animals.Find(name));
        Run();
        return model;
    }

    /// <summary>
    /// The first Run lets the screen send what it has to, and the second shows the effect of the
    /// answer.
    /// </summary>
    private void Reply()
    {
        Run();
        _animals.Server.Reply();
        Run();
    }

    /// <summary>
    /// Long enough for a change of screens: presses that are ignored before it are accepted
    /// afterwards.
    /// </summary>
    private void Run() => ScreenInput.Run(_host, 0.5f);

    /// <summary>
    /// Keeps the player's data in properties and makes a complete profile from them. Setting a
    /// property has no effect on the screens until the next SendProfile.
    /// </summary>
    private sealed class Animals : ArsenalCharacterInfoScene
    {
        /// <summary>
        /// The krobles at the last push. It starts with the same value as Krobles, so the first
        /// difference is 0 unless a test changes them.
        /// </summary>
        private int _sentKrobles = 5000;

        public FakeServer Server { get; } = new() { Waiting = [] };

        public int Level { get; set; } = 3;

        public int Cards { get; set; } = 15;

        public int Krobles { get; set; } = 5000;

        /// <summary>
        /// The id of an additional item, or 0 for none.
        /// </summary>
        public int Gift { get; set; }

        /// <summary>
        /// The name of a character the player gets in addition to those he owns, or null for none.
        /// </summary>
        public string? Friend { get; set; }

        public bool LacksWeapon { get; set; }

        /// <summary>The reached goals of the trophy road, and whether their rewards have been taken.</summary>
        public SortedDictionary<int, bool> Goals { get; set; } = [];

        /// <summary>
        /// Runs after Level and Cards have been applied, so it can also replace these.
        /// </summary>
        public Action<UserCharacterDto> Carry { get; set; } = static _ => { };

        public new IRxArsenalCharacter Find(string name) => base.Find(name);

        public void SendProfile()
        {
            // The profile has the new total and the difference has the change since the last push:
            // 799 after 5000 gives -4201.
            Push(new PlayerMessage.ChangeProfileS2C
            {
                Profile = CreateProfile(),
                Diff = new() { ResourcesDiff = new() { [ResourceType.Krobles] = Krobles - _sentKrobles } },
            });
            _sentKrobles = Krobles;
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Registered after the base, because Autofac uses the last registration of a service
            // by default.
            builder.RegisterInstance<IGameServerApi>(Server);
        }

        protected override UserProfileEntry CreateProfile()
        {
            // Starts from the base's profile each time, so a property that is set back is also
            // undone in the next push.
            var profile = base.CreateProfile();
            var nappo = profile.Characters[FindCharacter("nappo").Id];
            (nappo.Level, nappo.Cards) = ((byte)Level, Cards);
            Carry(nappo);
            profile.ReachedTrGoals = Goals;
            if (LacksWeapon)
                profile.CustomizationItems.Remove(FindWeapon("bubble_blower"));
            profile.Resources[ResourceType.Krobles] = Krobles;
            if (Friend is not null)
                profile.Characters[FindCharacter(Friend).Id] = CreateCharacter(FindCharacter(Friend), 0);
            if (Gift != 0)
                profile.CustomizationItems[Gift] = new CustomizationItemEntry { Level = 1 };
            return profile;
        }
    }
}
