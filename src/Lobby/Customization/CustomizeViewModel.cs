/*
 * Drives the wardrobe screen by turning the state of the model into labels, images, scroll
 * positions and messages. OnInitialize requests the atlases, binds the tabs and segments and
 * subscribes to the model; most later work starts in those subscriptions. When the segments have
 * changed, OnSegmentChanged hides repeated segments, hands the visible tiles to the seen
 * controller and scrolls to the equipped one. The controller and ScrollToIndex share the tile
 * order of GetTiles, so their indices are interchangeable.
 */
using System.Numerics;
using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Client.Themes;
using Core.Client.Vellum;
using Core.Client.Vellum.UI.Extensions;
using Core.Rx.IoC;
using Engine.Graphics;
using Game.Common.Definitions.Models.Stuff;
using Lobby.Shop;
using Screens.Formatting;
using Screens.Resources;
using Screens.Skeletons;

namespace Lobby.Customization;

/// <summary>The wardrobe screen: tabs and items on one side, and on the other one the character with the selected items.</summary>
public sealed partial class CustomizeViewModel(
    CustomizeModel model,
    ViewModelCollection<CustomizeSectionViewModel, CustomizeSectionModel> sections,
    ViewModelCollection<CustomizeSegmentViewModel, CustomizeSegmentModel> segments,
    ITopControlsController topControls,
    IAtlasProvider atlasProvider,
    IResourcesLocator resources,
    ISkeltaSkeletonManager skeletons,
    IColorThemeConfigs colorThemes,
    IUIManager uiManager,
    ILocalizer localizer,
    IRxFacade rxFacade,
    ILogger log) : ViewModelBase<CustomizeModel, CustomizeViewModel>(model, log)
{
    /// <summary>
    /// Lies below all tile indices, which start at 0, so it differs from any real scroll target.
    /// </summary>
    private const int NullScrollIndex = -1;

    private static readonly string[] PreviewAnimationNames = ["start_menu_jump", "1st"];

    /// <summary>
    /// Gets its tiles in OnSegmentChanged and reports whether new ones lie above or below the
    /// visible part. While no tile is visible, both markers stay off.
    /// </summary>
    private readonly SeenController<CustomizeItemViewModel> _seenController = new(rxFacade, UpdateStateTypes.AnyOneMustBeInViewport);
    private ICompositeDisposable _atlasRequests = null!;
    private SpriteAtlasAsset? _pedestalsAtlas;
    private SpriteAtlasAsset? _gravesAtlas;
    private PlayerFigure? _figure;
    private int _scrollToIndex = NullScrollIndex;

    /// <summary>
    /// The localized header is a format string that takes the character's name as {0}.
    /// </summary>
    public string HeaderLabel => string.Format(
        null, localizer.Localize("CUSTOMIZE_HEADER"), localizer.Localize($"CHARACTER_{Model.CurrentCharacterId.ToStringInvariant()}_NAME"));

    public string CounterLabel => $"{Model.UnlockedItemsCount.ToStringInvariant()}/{Model.TotalItemsCount.ToStringInvariant()}";

    public string HardCurrency => Model.HardCurrency.ToStringInvariant();

    public bool HasItemInfo => Model.SelectedItemInfo is not null;

    public string ItemNameLabel => Model.SelectedItemInfo is { } item ? localizer.Localize(item.NameLocaleKey) : "";

    /// <summary>
    /// Without a selected item the key becomes CUSTOMIZE_ITEM_TYPE_YOUR.
    /// </summary>
    public string ItemTypeLabel => localizer.Localize($"CUSTOMIZE_ITEM_TYPE_{Model.SelectedItemInfo?.ItemType.ToString().ToUpperInvariant() ?? "YOUR"}");

    public string ItemRarenessLabel =>
        Model.SelectedItemInfo is { } item ? localizer.Localize($"RARENESS_{item.Rareness.ToString().ToUpperInvariant()}_NAME") : "";

    public Color ItemRarenessColor => Model.SelectedItemInfo is { } item
        ? colorThemes.GetThemeForRareness(item.Rareness).ShopPopupHeaderText
        : new(0.5f, 0.5f, 0.5f);

    public Color ItemRarenessBackColor => Model.SelectedItemInfo is { } item ? colorThemes.GetThemeForRareness(item.Rareness).ShopPopupFooterSprite : default;

    public bool IsItemLocked => Model.SelectedItemInfo is { IsLocked: true };

    public string ItemWayOfReceivingLabel =>
        Model.SelectedItemInfo is { } item ? localizer.Localize($"CUSTOMIZE_WAY_OF_RECEIVING_{item.WayOfReceiving.ToString().ToUpperInvariant()}") : "";

    /// <summary>
    /// True on the grave tab whatever is selected, but on the collection tab only while the
    /// selected item is a grave, since collections mix item types.
    /// </summary>
    public bool IsGraveSelected => Model.ActiveSectionType == CustomizationSection.Grave
        || (Model.ActiveSectionType == CustomizationSection.Collection && Model.SelectedItemInfo is { ItemType: CustomizationItemType.Grave });

    [Observable] public partial bool IsMessageActive { get; private set; }

    [Observable] public partial string MessageLabel { get; private set; } = "";

    /// <summary>The section that the message is about, which determines its sound.</summary>
    [Observable] public partial string SwappedPart { get; private set; } = "";

    /// <summary>
    /// The value stays the same. OnSegmentChanged raises its change notification by hand, so that
    /// the view reads and applies it again.
    /// </summary>
    public Vector2 ScrollNormalizedPosition { get; } = Vector2.One;

    /// <summary>The index of the tile to scroll to, counted over all visible segments. An index without a tile scrolls to the top.</summary>
    public int ScrollToIndex
    {
        get => _scrollToIndex;
        private set
        {
            // Reset first, so that the view scrolls even if the index is the same: the player may have scrolled away.
            _scrollToIndex = NullScrollIndex;
            // Setting 4 twice notifies twice, as the field goes from 4 over -1 to 4. Setting -1
            // would notify nobody, because the field already holds it.
            SetField(ref _scrollToIndex, value);
        }
    }

    [Observable] public partial bool IsUpperNewMarkerActive { get; private set; }

    [Observable] public partial bool IsLowerNewMarkerActive { get; private set; }

    [Observable] public partial Sprite? PedestalImageTexture { get; private set; }

    public Vector2 PedestalImageSize => PedestalImageTexture?.Rect.Size ?? default;

    [Observable] public partial Sprite? GraveSprite { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial IReadOnlyList<string> PlayerAnimationNames { get; private set; } = [];

    /// <summary>The tile that the player has selected.</summary>
    [Observable] public partial CustomizeItemViewModel? SelectedItem { get; private set; }

    public bool CanPutTogether => Model.CanUpgradeSelectedItem;

    /// <summary>
    /// Putting together takes precedence: an item that can be upgraded and is also sold yields only
    /// CanPutTogether. At most one of CanPutTogether, CanBuy and HasToBeFound is therefore true.
    /// </summary>
    public bool CanBuy => !CanPutTogether && Model.IsSelectedItemSold;

    /// <summary>Whether the item can neither be unlocked nor bought here, but has to be found elsewhere.</summary>
    public bool HasToBeFound => IsItemLocked && !CanPutTogether && !CanBuy;

    /// <summary>Whether to show a row of empty places. Tabs with single items need it, since they have few of them.</summary>
    public bool HasFreeShelf => Model.ActiveSectionType != CustomizationSection.Collection;

    public ViewModelCollection<CustomizeSectionViewModel, CustomizeSectionModel> Sections => sections;

    public ViewModelCollection<CustomizeSegmentViewModel, CustomizeSegmentModel> Segments => segments;

    public void GoShop() => uiManager.ShowView<ShopViewModel>();

    public void PutTogether()
    {
        // The outcome isn't read here; OnInitialize subscribes to OnItemUpgraded and
        // ItemUpgradeError to show the reward or the error.
        if (Model.SelectedInventoryItem is { } item)
            Model.TryUpgradeItem(item);
    }

    public void GoToNearestUpperNewSegment()
    {
        // Searches backwards, skipping everything up to the last visible tile and then the visible
        // ones. With tiles 4 to 9 visible and new ones at 1 and 3, it scrolls to 3. If there is
        // none, the position stays.
        if (_seenController.TryGetClosestToCenterFromBeginningWithNew(out _, out var index))
            ScrollToIndex = index;
    }

    public void GoToNearestLowerNewSegment()
    {
        // The same search forwards: with tiles 4 to 9 visible and new ones at 12 and 20, it
        // scrolls to 12.
        if (_seenController.TryGetClosestToCenterFromEndingWithNew(out _, out var index))
            ScrollToIndex = index;
    }

    protected override void OnInitialize()
    {
        _atlasRequests = RxExtensions.CreateCompositeDisposable();
        // The atlas and the id can arrive in either order. ShowPedestal does nothing without an
        // atlas, so the callback repeats it with the current id. The grave below works the same
        // way.
        LoadAtlas(atlasProvider.PedestalsAtlas, "pedestal", atlas =>
        {
            _pedestalsAtlas = atlas;
            ShowPedestal(Model.PresentedPedestalId);
        });
        LoadAtlas(atlasProvider.GravesAtlas, "grave", atlas =>
        {
            _gravesAtlas = atlas;
            ShowGrave(Model.PresentedGraveId);
        });
        // Bound before the subscriptions below, whose handlers look up tiles in these collections.
        sections.Bind(Model.Sections);
        segments.Bind(Model.Segments);
        Model.OnItemUpgraded.Subscribe(ShowReward).AddTo(Model.CompositeDisposable);
        Model.ItemUpgradeError.Subscribe(ShowServerError).AddTo(Model.CompositeDisposable);
        Model.ItemEquippedServerError.Subscribe(ShowServerError).AddTo(Model.CompositeDisposable);
        Model.When(model => model.PresentedPedestalId).Subscribe(ShowPedestal).AddTo(Model.CompositeDisposable);
        Model.When(model => model.PresentedGraveId).Subscribe(ShowGrave).AddTo(Model.CompositeDisposable);
        // Created before Follow, whose callback uses the field.
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result) { IsKeptUntilNext = true };
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, descriptor =>
        {
            // A missing descriptor leaves the previous figure in place; OnDispose is what clears
            // it.
            if (descriptor is not null)
                _figure.Show(descriptor);
        });
        // Finds the visible tile that shows the same item object. SelectedItem becomes null if no
        // tile matches, for example because the item isn't among the current segments.
        Model.When(model => model.SelectedInventoryItem)
            .Subscribe(selected => SelectedItem = GetTiles().FirstOrDefault(tile => tile.Model.RxItem == selected?.Item))
            .AddTo(Model.CompositeDisposable);
        Model.OnItemClick.Subscribe(click => ShowEquipMessage(click.Section, click.IsEquipped)).AddTo(Model.CompositeDisposable);
        // Drops the subscriptions to the old tiles before the segments are replaced; the handler
        // for the end of the change sets the new ones.
        Model.SegmentChangedBegin.Subscribe(_ => _seenController.Reset()).AddTo(Model.CompositeDisposable);
        Model.SegmentChangedEnd.Subscribe(_ => OnSegmentChanged()).AddTo(Model.CompositeDisposable);
        // The state is a set of flags: Begin and Center together, which is 3, turn on the upper
        // marker only. New tiles that are already visible need no marker.
        Model.CompositeDisposable.Follow(
            _seenController,
            controller => controller.State,
            state => (IsUpperNewMarkerActive, IsLowerNewMarkerActive) = (state.HasFlag(State.Begin), state.HasFlag(State.End)));
        PlayerAnimationNames = [.. PreviewAnimationNames];
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }

    protected override void OnDispose()
    {
        IsMessageActive = false;
        SelectedItem = null;
        sections.Unbind();
        segments.Unbind();
        // Ended before the atlas fields are checked, so that pending requests are out of the way
        // when the atlases are freed.
        _atlasRequests.Dispose();
        _seenController.Reset();
        _scrollToIndex = NullScrollIndex;
        _figure?.Show(null);
        // The field is set only once the atlas has loaded, so an atlas that failed or is still
        // loading isn't freed.
        if (_pedestalsAtlas is not null)
            resources.Free(atlasProvider.PedestalsAtlas);
        if (_gravesAtlas is not null)
            resources.Free(atlasProvider.GravesAtlas);
        (_pedestalsAtlas, _gravesAtlas) = (null, null);
    }

    /// <summary>
    /// Evaluated anew at each enumeration and dependent on IsRepetition, so HideRepetitions has to
    /// run before the tiles are indexed.
    /// </summary>
    private IEnumerable<CustomizeItemViewModel> GetTiles() =>
        segments.Where(static segment => !segment.IsRepetition).SelectMany(static segment => segment.Items);

    /// <summary>Hides segments whose items are all in another one, since items of collections may be universal too.</summary>
    private void HideRepetitions()
    {
        foreach (var segment in segments)
        {
            // Skipping segments that are already marked keeps one of two equal ones: the first is
            // marked, and the second then finds no visible match. Segments that only overlap, such
            // as items 1, 2 and 2, 3, both stay. An empty segment counts as a repetition of any
            // other visible one.
            segment.IsRepetition = segments.Any(other => other != segment && !other.IsRepetition
                && segment.Items.All(tile => other.Items.Any(same => same.Model.RxItem == tile.Model.RxItem)));
        }
    }

    /// <summary>
    /// A failure is only logged, and the image then stays unset.
    /// </summary>
    private void LoadAtlas(string id, string atlasName, Action<SpriteAtlasAsset> onLoaded) =>
        resources.Request<SpriteAtlasAsset>(id, _atlasRequests).OnSuccess(onLoaded).OnFail(() => Log.Error($"Unable to create {atlasName} atlas")).Start();

    private void ShowPedestal(int id)
    {
        // Only the last three digits of the id select the sprite, without leading zeros: 2015
        // gives pedestal_15. With id 0, no atlas or no such sprite, the previous image stays.
        if (id != 0 && _pedestalsAtlas?.GetSpriteSafe($"pedestal_{(id % 1000).ToStringInvariant()}", out var sprite) is true)
            PedestalImageTexture = sprite;
    }

    private void ShowGrave(int id)
    {
        // Follows the same rule as the pedestal, so 3002 gives grave_2.
        if (id != 0 && _gravesAtlas?.GetSpriteSafe($"grave_{(id % 1000).ToStringInvariant()}", out var sprite) is true)
            GraveSprite = sprite;
    }

    private void OnSegmentChanged()
    {
        // Copied into a new list, so that the property gets a different instance although the
        // names are the same.
        PlayerAnimationNames = [.. PreviewAnimationNames];
        // Must precede the copy of the tiles, or indices would count segments that are about to be
        // hidden.
        HideRepetitions();
        CustomizeItemViewModel[] tiles = [.. GetTiles()];
        // There was no reset if the player returns from another screen.
        _seenController.Reset();
        _seenController.Set(tiles);
        OnPropertyChanged(nameof(ScrollNormalizedPosition));
        var equipped = Array.FindIndex(tiles, static tile => tile.IsEquipped);
        // Without an equipped tile, 12 tiles give index 12, which has no tile and so scrolls to
        // the top. The -1 from FindIndex wouldn't do, since the setter doesn't notify for it.
        ScrollToIndex = equipped < 0 ? tiles.Length : equipped;
    }

    private void ShowEquipMessage(CustomizationSection section, bool isEquipped)
    {
        // The order of the cases matters. None has no message in either state, an equipped section
        // names itself, as in CUSTOMIZE_MESSAGE_SELECT_GRAVE, and a collection that is taken off
        // stays silent, while other sections share one text.
        var key = section switch
        {
            CustomizationSection.None => null,
            _ when isEquipped => $"CUSTOMIZE_MESSAGE_SELECT_{section.ToString().ToUpperInvariant()}",
            CustomizationSection.Collection => null,
            _ => "CUSTOMIZE_MESSAGE_UNSELECT",
        };
        if (key is null)
            return;
        // Switched off first, so that the message appears again even if its text is the same.
        IsMessageActive = false;
        (MessageLabel, SwappedPart) = (localizer.Localize(key), section.ToString());
        // Switched on last, so that whatever reacts to it finds the new text and section in place.
        IsMessageActive = true;
    }

    private void ShowReward(StuffRewardDescription reward) => uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()
        ?.SetRewards([reward], showCollectAllBtn: false, hideAllRewardsWindow: false);

    /// <summary>
    /// Serves both upgrade and equip errors. Without an exception, a general message key is used.
    /// </summary>
    private void ShowServerError(Exception? error) => uiManager.SystemMessage("SERVER_ERROR", error?.Message ?? "ERROR_FATAL_MESSAGE_TRY_AGAIN")
        .WithButton("BUTTON_OKAY_TEXT", uiManager.CloseLastView, isHighlighted: true);
}
