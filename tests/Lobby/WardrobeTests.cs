/*
 * Opens the wardrobe on a lobby with a fake server, clicks items through their models and compares
 * what is presented with the requests that were sent. The nested Scene holds the player's items,
 * and its Own method unlocks one and pushes the new profile. Tests that need other replies replace
 * Server.Answer, and Server.Reply delivers them. Changed equipment is sent when the wardrobe model
 * is disposed, so those tests dispose it before they look at Sent. One test works without the
 * wardrobe and gives a SeenController ten plain elements.
 */
using Autofac;
using Client.Events.Analytics;
using Client.Features;
using Client.Server;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.Customization;
using Lobby.TitleScreen;
using Visual.Lobby;
using static Game.Common.Protocol.PlayerMessage;

namespace Lobby.Tests;

/// <summary>Tests the wardrobe with the real items.</summary>
public sealed class WardrobeTests : IDisposable
{
    private const int PlainPedestal = 4001;
    private const int Cake = 4002;
    private const int TreasureChest = 4003;
    /// <summary>
    /// The id of the good in the shop, which a purchase request carries. The wardrobe knows the
    /// same chest by its item id, 4003.
    /// </summary>
    private const int TreasureChestGood = 412;
    private const int WinnersStage = 4004;
    private const int PlainGrave = 5001;
    private const int Balloons = 5002;
    private const int Pyjamas = 6101;
    private const int Party = 6201;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Scene _lobby = new();
    private readonly VisualStage _stage;

    public WardrobeTests()
    {
        _stage = new VisualStage(_lobby.Register);
        // Selections succeed by default. A null stands for a request that gets no answer.
        _lobby.Server.Answer = static request => request switch
        {
            SelectInventoryC2S => new SelectInventoryS2C { StatusCode = StatusCode.Ok },
            _ => null,
        };
    }

    /// <summary>
    /// The expected text lists the saved changes as type and id. A second click takes an item off
    /// again, so balloons clicked twice leave nothing to save. One click on the party costume,
    /// which is already worn, goes back to the pyjamas, 6101. Flurry doesn't belong to the player,
    /// so nothing is saved for that character, even with balloons that the player owns.
    /// </summary>
    [Theory]
    [InlineData("nappo", new int[0], "")]
    // Nappo wears the party costume, and the player owns the balloons.
    [InlineData("nappo", new[] { Balloons }, "Grave 5002")]
    [InlineData("nappo", new[] { Balloons, Balloons }, "")]
    [InlineData("nappo", new[] { Party }, "Skin 6101")]
    [InlineData("nappo", new[] { Party, Party, Balloons }, "Grave 5002")]
    // The player doesn't own this item, and only tries it on.
    [InlineData("nappo", new[] { TreasureChest }, "")]
    [InlineData("flurry", new[] { Balloons }, "")]
    public void EquippedItemsAreSavedWhenTheWardrobeCloses(string character, int[] clicks, string expected)
    {
        var wardrobe = Open(character);
        foreach (var id in clicks)
            Click(wardrobe, id);
        // Closes the wardrobe, which is what sends the selection. Sent must be read after this.
        wardrobe.Dispose();
        var saved = _lobby.Server.Sent.OfType<SelectInventoryC2S>().SelectMany(static request => request.SelectedItems!);
        Assert.Equal(expected, string.Join(", ", saved.Select(static item => $"{item.Key} {item.Value}")));
    }

    [Fact]
    public void ItemsNotOwnedAreOnlyTriedOn()
    {
        var wardrobe = Open("nappo");
        Click(wardrobe, TreasureChest);
        Assert.Equal((TreasureChest, true), (wardrobe.PresentedPedestalId, wardrobe.SelectedItemInfo!.IsLocked));
        Click(wardrobe, Cake);
        Assert.Equal(Cake, wardrobe.PresentedPedestalId);
        Click(wardrobe, Cake);
        // The second click on the presented cake takes it off: the plain pedestal returns and no
        // item is selected.
        Assert.Equal((PlainPedestal, null), (wardrobe.PresentedPedestalId, wardrobe.SelectedItemInfo));

        Click(wardrobe, TreasureChest);
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Buy");
        Assert.Equal(TreasureChestGood, _lobby.Server.Sent.OfType<InAppPurchaseInternalC2S>().Single().GoodId);
        wardrobe.Sections.First(static section => section.Type == CustomizationSection.Grave).ClickOnSection();
        // Changing the tab drops the chest that was tried on, and selects the item equipped in the
        // new tab.
        Assert.Equal((PlainPedestal, PlainGrave), (wardrobe.PresentedPedestalId, wardrobe.SelectedItemInfo!.ItemId));
    }

    [Fact]
    public void ItemsUnlockedWithTheirCardsAreEquipped()
    {
        var wardrobe = Open("nappo");
        Click(wardrobe, TreasureChest);
        // The chest has no cards, unlike the cake, which can be put together.
        Assert.False(wardrobe.CanUpgradeSelectedItem);
        Click(wardrobe, Cake);
        ScreenInput.Run(_host, 0.3f);

        // The first request is refused, the second is lost, and the third one succeeds.
        foreach (var answer in new UpgradeInventoryItemS2C?[] { new() { StatusCode = StatusCode.Error }, null })
        {
            _lobby.Server.Answer = _ => answer;
            ScreenInput.Click(_host, "Put together");
            _lobby.Server.Reply();
            ScreenInput.Run(_host, 0.5f);
            ScreenInput.Click(_host, "OK");
            ScreenInput.Run(_host, 0.5f);
            // A failed request shows a message but must leave the wardrobe open, so that the
            // player can try again.
            Assert.True(wardrobe.IsInitialized);
        }
        _lobby.Server.Answer = _ => new UpgradeInventoryItemS2C { StatusCode = StatusCode.Ok };
        ScreenInput.Click(_host, "Put together");
        // The profile with the cake arrives before the reply, so the model has to cope with an
        // item that is already unlocked when the reply comes.
        _lobby.Own(Cake);
        _lobby.Server.Reply();
        Assert.Equal([Cake, Cake, Cake], _lobby.Server.Sent.OfType<UpgradeInventoryItemC2S>().Select(static request => request.ItemId));
        // Five items are owned at the start, and the cake is the sixth.
        Assert.Equal((false, 6), (wardrobe.SelectedItemInfo!.IsLocked, wardrobe.UnlockedItemsCount));
        ScreenInput.Run(_host, 1f);
        Assert.True(ScreenInput.IsShown("Birthday cake"));

        wardrobe.Dispose();
        // The cake was not clicked again after it was unlocked, so the successful request itself
        // must have equipped it.
        Assert.Equal(Cake, _lobby.Server.Sent.OfType<SelectInventoryC2S>().Single().SelectedItems![InventoryItemType.Pedestal]);
        // Empties the shared log without checking it, so that entries from the failed requests
        // don't stay there.
        TestLog.Shared.Take();
    }

    [Fact]
    public void CompleteCollectionsAreEquippedWithOneClick()
    {
        var wardrobe = Open("nappo");
        var party = wardrobe.Segments[0];
        // The cake is still missing, so the player has two of the three items and the click
        // selects nothing.
        party.OnClick();
        Assert.Null(wardrobe.SelectedItemInfo);
        _lobby.Own(Cake);
        Assert.Equal((3, 3), (party.Current, party.Total));
        party.OnClick();
        Assert.Equal((Party, Cake, Balloons), (wardrobe.PresentedSkinId, wardrobe.PresentedPedestalId, wardrobe.PresentedGraveId));
        Assert.All(party.Items, static item => Assert.True(item.IsEquipped));
    }

    [Fact]
    public void NewItemsAreMarkedUntilTheyAreSeen()
    {
        var lobby = _stage.Manager.ShowView<TitleScreenViewModel, TitleScreenModel>()!.CustomizeSubModel!;
        // The marker comes from the cake, whose cards are complete. A newly owned item outranks
        // it, as the next check shows.
        Assert.Equal(AttentionMarkerType.CustomizationWithEnoughCards, lobby.AttentionMarkerType);
        _lobby.Own(TreasureChest);
        Assert.Equal(AttentionMarkerType.NewCustomization, lobby.AttentionMarkerType);
        var wardrobe = Open("nappo");
        var pedestals = wardrobe.Sections.First(static section => section.Type == CustomizationSection.Pedestal);
        pedestals.ClickOnSection();
        // The new chest comes first, then the cake that can be put together, and last the stage,
        // for which the player has nothing.
        Assert.Equal([TreasureChest, Cake, WinnersStage], wardrobe.Segments[0].Items.Select(static item => item.Id));
        var chest = Find(wardrobe, TreasureChest);
        Assert.Equal(AttentionMarkerType.NewCustomization, chest.AttentionMarkerType);
        // A click counts as having seen the item and clears its marker.
        Click(wardrobe, TreasureChest);
        Assert.Equal(AttentionMarkerType.None, chest.AttentionMarkerType);
        // The cake has all its cards.
        Assert.True(pedestals.IsContainsNew);
        // Unlocking the cake ends its marker for complete cards but makes it a new item, so it
        // also needs a click before the tab and the lobby lose their markers.
        _lobby.Own(Cake);
        Click(wardrobe, Cake);
        Assert.False(pedestals.IsContainsNew);
        Assert.Equal(AttentionMarkerType.None, lobby.AttentionMarkerType);
    }

    /// <summary>
    /// The names are those of the buttons in the lobby's scene, where the pedestal is called
    /// Ground.
    /// </summary>
    [Theory]
    [InlineData("Grave", CustomizationSection.Grave)]
    [InlineData("Ground", CustomizationSection.Pedestal)]
    public void ClickOnGraveOrPedestalOpensItsTab(string elementName, CustomizationSection expected)
    {
        _stage.Manager.ShowView<TitleScreenViewModel>();
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Click(_host, SceneManager.FindComponents<Button>().Single(button => button.SceneObject.Name == elementName).RectTransform);
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal(expected, SceneManager.FindComponents<CustomizeView>().Single().ViewModel!.Model.ActiveSectionType);
    }

    /// <summary>
    /// The numbers before and after are the marked elements nearest to the visible part, or -1 if
    /// that side has none. Of 0 and 1 it is 1, and of 7 and 9 it is 7. Element 4 is visible itself,
    /// so it adds Center and no index.
    /// </summary>
    [Theory]
    // New elements in a list in which the elements 3 to 5 are visible.
    [InlineData("", State.None, -1, -1)]
    [InlineData("1 8", State.Begin | State.End, 1, 8)]
    [InlineData("0 1 4", State.Begin | State.Center, 1, -1)]
    [InlineData("7 9", State.End, -1, 7)]
    public void ListReportsNewElementsOutsideTheVisiblePart(string newElements, State expected, int before, int after)
    {
        var marked = newElements.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse).ToHashSet();
        var controller = new SeenController<Element>(new RxFacade(), UpdateStateTypes.AnyOneMustBeInViewport);
        Element[] elements = [.. Enumerable.Range(0, 10).Select(i => new Element { IsAttentionMarkerActive = marked.Contains(i) })];
        controller.Set(elements);
        // Nothing has been shown yet, so there is no visible part to compare with, and marked
        // elements don't count.
        Assert.Equal(State.None, controller.State);
        // The end of a range is exclusive, so this shows the elements 3, 4 and 5.
        foreach (var element in elements[3..6])
            element.Show();
        Assert.Equal(expected, controller.State);
        Assert.Equal(before >= 0, controller.TryGetClosestToCenterFromBeginningWithNew(out _, out var index));
        Assert.Equal(before, index);
        Assert.Equal(after >= 0, controller.TryGetClosestToCenterFromEndingWithNew(out _, out index));
        Assert.Equal(after, index);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Searches the segments of the open tab, and throws if the item isn't there. If several
    /// segments have it, the first one counts.
    /// </summary>
    private static CustomizeItemModel Find(CustomizeModel wardrobe, int id) =>
        wardrobe.Segments.SelectMany(static segment => segment.Items).First(item => item.Id == id);

    private static void Click(CustomizeModel wardrobe, int id) => Find(wardrobe, id).OnClick();

    /// <summary>
    /// Opens on the collections, so Segments[0] is a collection until a test changes the tab.
    /// </summary>
    private CustomizeModel Open(string character)
    {
        var model = _stage.Manager.ShowView<CustomizeViewModel, CustomizeModel>()!;
        model.InitWithData(Scene.GetId(character), CustomizationSection.Collection);
        return model;
    }

    private sealed class Element : ISeenElement
    {
        private readonly Core.Rx.IoC.ISubject<bool> _changed = RxExtensions.CreateSubject<bool>();

        public bool IsInViewport { get; private set; }

        public bool IsAttentionMarkerActive { get; init; }

        public IObservable<bool> DataChanged => _changed;

        public void Show()
        {
            // Set before the event, because a subscriber may read it while it handles the event.
            IsInViewport = true;
            _changed.OnNext(true);
        }
    }

    /// <summary>The player's only character is Nappo, who wears the party costume. The cake has all its cards, but isn't unlocked yet.</summary>
    private sealed class Scene : LobbyScene
    {
        /// <summary>
        /// An item is owned once it has a level. The cake has a card but no level, so it counts as
        /// locked.
        /// </summary>
        private readonly Dictionary<int, CustomizationItemEntry> _items = new()
        {
            [PlainPedestal] = new() { Level = 1 },
            [PlainGrave] = new() { Level = 1 },
            [Pyjamas] = new() { Level = 1 },
            [Balloons] = new() { Level = 1 },
            [Party] = new() { Level = 1 },
            [Cake] = new() { Cards = 1 },
        };

        public FakeServer Server { get; } = new() { Waiting = [] };

        public static int GetId(string character) => FindCharacter(character).Id;

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Autofac resolves the last registration of a service, so this has to come after the
            // base class to put the fake server in its place.
            builder.RegisterInstance<IGameServerApi>(Server);
        }

        /// <summary>
        /// Empty, so that the stage starts without a view and the tests show the one they need.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        public void Own(int id)
        {
            // Replaces the whole entry, so the cake's card is gone once it is unlocked.
            _items[id] = new() { Level = 1 };
            Push(new ChangeProfileS2C { Profile = CreateProfile() });
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            // Works because the player has a single character, Nappo.
            profile.Characters.Values.First().Skin = Party;
            profile.Resources[ResourceType.GoldKrobles] = 100;
            foreach (var (id, item) in _items)
                profile.CustomizationItems[id] = item;
            return profile;
        }
    }
}
