/*
 * Checks how items are described, named and given pictures, using the lobby's own services and a
 * prepared player profile. The nested Lobby serves as both scene and resource locator: it
 * registers itself in the container, so a converter's request for a sprite ends up in Asked
 * instead of loading an atlas. Each test case gets its own host, lobby and stage, and resolves
 * what it needs through Lobby.Get once the stage has been constructed.
 */
using Autofac;
using Client.Rewards;
using Core.Client.UI;
using Core.Rx.IoC;
using Engine.Graphics;
using Engine.Hosting;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Screens.Resources;
using Visual.Lobby;

namespace Client.Tests.Rewards;

/// <summary>Tests the descriptions and pictures of items.</summary>
public sealed class StuffTests : IDisposable
{
    /// <summary>
    /// Entity id of the character whose cards CreateProfile sets, and which the character case
    /// above the first test expects.
    /// </summary>
    private const int Nappo = 1;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Lobby _lobby = new();
    private readonly VisualStage _stage;

    public StuffTests() => _stage = new VisualStage(_lobby.Register);

    /// <summary>The player has a character of level 4 with 9 cards, 1240 krobles and a treasury of level 3.</summary>
    [Theory]
    [InlineData(
        StuffTypeCode.Resources, 0, (int)ResourceType.Krobles, 1500,
        "Resources_Krobles Regular <sprite=\"CommonFontIcons\" name=\"Icons-Krobles\"> 1500",
        "CurrentAmount=1240")]
    [InlineData(
        StuffTypeCode.Resources, 0, (int)ResourceType.BattleBoosterKroblesPercentLvl3, 1,
        "Resources_Booster_Kroble Legendary MULTIPLIERS_KROBLE_PLUS_PERCENTAGE_NAME_LABEL",
        "BonusAmount=10")]
    [InlineData(
        StuffTypeCode.Character, 1, Nappo, 3,
        "CharactersCard Regular CHARACTER_1_NAME",
        "LevelLabel=4 LevelProgressBarLabel=9/15 LevelProgressBarFill=0.6 IsLevelUpAvaivle=False")]
    [InlineData(
        StuffTypeCode.Inventory, 1, 5002, 1,
        "InventoryGraveCards Uncommon CUSTOMIZE_ITEM_5002_NAME",
        "LevelLabel=0 LevelProgressBarLabel=0/1 IsItemForKid=False")]
    [InlineData(StuffTypeCode.Chest, 0, 4, 1, "ChestCustomize Uncommon CUSTOMIZE_CHEST_NAME", "ChestSkinName=customize")]
    [InlineData(StuffTypeCode.Chest, 0, 7, 1, "Chest VeryRare CHAMPIONSHIP_EPIC_CHEST_NAME", "Id=7")]
    [InlineData(StuffTypeCode.Treasury, 0, 0, 1, "TreasuryLevel VeryRare TREASURY_LABEL", "CurrentLevel=3 KroblesUpgrade=+100 BpUpgrade=+10 KroblesFill=0.5")]
    [InlineData(StuffTypeCode.TreasuryBooster, 0, 3, 1, "TreasuryMultipliers Regular ", "KroblesCapacityMultiplier=4")]
    [InlineData(StuffTypeCode.StuffSet, 0, 5, 1, "StuffSet VeryRare ", "KroblesAmount=200")]
    [InlineData(StuffTypeCode.GameMode, 0, 22, 1, "GameMode Legendary GAMEMODE_HARD_NAME", "Id=22")]
    public void ItemsAreDescribedAccordingToThePlayersProfile(StuffTypeCode type, int slot, int entity, int amount, string what, string details)
    {
        // Items are addressed by type, slot and entity together, so the cases can use readable
        // entity ids instead of the combined one.
        var id = StuffModel.StuffId(type, (SlotCode)slot, entity);
        var data = _lobby.Get<IStuffExtractorService>().GetData(id, amount)!;
        // An item without a localization key leaves a space at the end, which is why some expected
        // texts end with one.
        Assert.Equal(what, $"{data.Type} {data.Rareness} {data.LabelLocalizationKey}");
        Assert.Equal((amount, id), (data.Amount, data.Data["StuffId"]));
        // Details are pairs of name and value separated by spaces, so neither part may contain a
        // space. For "LevelProgressBarFill=0.6" the name before the equals sign is looked up in
        // Data and the pair is built again for comparison. The invariant culture keeps the decimal
        // point on every machine. Only the listed properties are checked.
        foreach (var detail in details.Split(' '))
            Assert.Equal(detail, FormattableString.Invariant($"{detail.Split('=')[0]}={data.Data[detail.Split('=')[0]]}"));
    }

    /// <summary>The player reads the name before buying something.</summary>
    [Fact]
    public void EverythingInTheShopHasAName()
    {
        var stuffs = _lobby.Get<IStuffExtractorService>();
        var localizer = _lobby.Get<ILocalizer>();
        var shop = BaseDataFacade.Instance.Shop;
        // Special offers are named after their contents.
        foreach (var good in shop.StoreGroupDefs.SelectMany(static group => group.GoodIds)
            .Select(shop.GetGoodById)
            .Where(good => !shop.SpecialOfferExists(good.Id)))
        {
            Assert.True(stuffs.GetData(good.StuffId, good.Amount)!.GetLine(localizer).Length > 0, $"{good.Id}");
        }
    }

    [Theory]
    [InlineData(StuffPropertyConverterType.KroblesAmountToSprite, 20000, StuffContextType.BigReward, "atlases_specifics_resources currency_soft_small")]
    [InlineData(StuffPropertyConverterType.KroblesAmountToSprite, 60001, StuffContextType.OfferLarge, "atlases_offers shop_currency_soft_large")]
    [InlineData(StuffPropertyConverterType.GoldKroblesAmountToSprite, 141, StuffContextType.SmallReward, "atlases_specifics_resources currency_hard_medium")]
    [InlineData(StuffPropertyConverterType.GoldKroblesAmountToSprite, 9999, StuffContextType.Currency, "atlases_newcommon icons-icon_kroble_gold")]
    [InlineData(StuffPropertyConverterType.SkinIdToSkinSpriteCharactersAtlas, 12305, StuffContextType.Common, "atlases_specifics_characters 12005skin3")]
    [InlineData(StuffPropertyConverterType.InventoryGraveIdToSprite, 5003, StuffContextType.Common, "atlases_specifics_graves grave_3")]
    [InlineData(
        StuffPropertyConverterType.CharacterOwnerIdToSpriteMinimapsAtlas, null, StuffContextType.Common,
        "atlases_specifics_quests icon_quest_customize")]
    public void ValuesAreConvertedToTheRightPictures(StuffPropertyConverterType type, object? value, StuffContextType context, string picture)
    {
        // The returned sprite is ignored, because the locator gives the same white one for each
        // request. What counts is which atlas and sprite the converter asked for: 20000 krobles
        // lead to the small picture, 60001 in a large offer to the large one from another atlas.
        _lobby.Get<IStuffPropertyConverterFactory>().GetConverter(type)!.Convert(value, context);
        Assert.Equal(picture, _lobby.Asked);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Stands in for the resource locator so that no assets are needed. Simple lookups return
    /// neutral values, while loading a resource throws.
    /// </summary>
    private sealed class Lobby : LobbyScene, IResourcesLocator
    {
        private ILifetimeScope _container = null!;

        /// <summary>
        /// Atlas and sprite name of the latest request, separated by a space. Earlier requests are
        /// overwritten.
        /// </summary>
        public string Asked { get; private set; } = "";

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Must follow the base registrations, since Autofac resolves the last one registered
            // for a service. ExternallyOwned keeps the container from disposing this object, which
            // belongs to the test.
            builder.RegisterInstance<IResourcesLocator>(this).ExternallyOwned();
            builder.RegisterBuildCallback(container => _container = container);
        }

        public override void Open(VisualStage stage)
        {
        }

        Sprite IResourcesLocator.GetSprite(string atlasResourceId, string spriteName)
        {
            Asked = $"{atlasResourceId} {spriteName}";
            return Sprite.White;
        }

        string IResourcesLocator.GetSceneObstaclesAtlasId(int locationId) => "";

        string IResourcesLocator.GetSceneHugeBackId(int locationId) => "";

        string IResourcesLocator.GetSceneMusicId(int roomIdentityLocationId) => "";

        int IResourcesLocator.GetGraphicalLocationId(int actual) => actual;

        bool IResourcesLocator.IsInitialPackLocation(int locationId) => false;

        /// <summary>
        /// Throws so that a test which starts to depend on real resources fails at once instead of
        /// working with a made-up one.
        /// </summary>
        T IResourcesLocator.Get<T>(string resourceId) => throw new NotSupportedException();

        ResourceRequest<T> IResourcesLocator.Request<T>(string resourceId, ICompositeDisposable disposable) => throw new NotSupportedException();

        /// <summary>
        /// Nothing is ever loaded here, so there is nothing to release.
        /// </summary>
        void IResourcesLocator.Free(string resourceId)
        {
        }

        void IResourcesLocator.SetResourceIdConverter(Func<string, string>? converter)
        {
        }

        string IResourcesLocator.ConvertResourceId(string resourceId) => resourceId;

        /// <summary>
        /// Adjusts only what the expected details need and leaves the rest to the base profile.
        /// Changing a number here means changing the cases of the first test.
        /// </summary>
        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            // Gives the progress in the character case: 9 of 15 cards, a bar filled to 0.6 and no
            // level-up yet.
            profile.Characters[Nappo].Cards = 9;
            // The stored level is one lower than the one described: Level 2 appears as
            // CurrentLevel=3.
            profile.Treasury = new() { Level = 2, Krobles = 700 };
            return profile;
        }
    }
}
