/*
 * Checks the screens for a character's numbers, the stairs of upgrades and the choice of
 * equipment, partly through their models and partly through simulated input. The constructor opens
 * one stage on the nested Friends scene, which holds the level, cards and krobles and answers as
 * the server. New amounts reach the client when Change pushes a profile, so tests set them first
 * and then call Change, if need be with an empty action. Friends grants an upgrade without looking
 * at the price, so it is the client that has to hold back requests the player can't pay for.
 */
using Client.Features;
using Engine.Hosting;
using Engine.Input;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.Arsenal;
using Lobby.Shop;
using Microsoft.Extensions.Logging.Abstractions;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The screens with a character's attributes and levels. Nappo has level 4; the next one costs 15 cards and 800 krobles.</summary>
public sealed class UpgradeTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Friends _friends = new();
    private readonly VisualStage _stage;

    public UpgradeTests()
    {
        TestLog.Shared.Take();
        _stage = new VisualStage(_friends.Register);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void StatisticsShowTheGainsOfTheNextLevel()
    {
        var model = _stage.Manager.ShowView<ArsenalUpgradeCharacterViewModel, ArsenalUpgradeCharacterModel>()!;
        model.InitializeFromRxArsenalCharacter(_friends.Nappo);
        // From this level to the next, health goes from 110 to 120, while the weapon and the
        // perk's cooldown stay the same.
        Assert.Equal((110f, 10f, 0f, 0f), (model.Health, model.HealthGain, model.WeaponAttackGain, model.PerkCooldownGain));
        ScreenInput.Run(_host, 0.2f);
        Assert.True(ScreenInput.IsShown("+10"));
        // Nappo has no armour.
        Assert.True(ScreenInput.IsShown("None"));
        // 12 seconds up to level 3, and 6 % less from then on, rounded down to a tenth of a second.
        _friends.Change(static nappo => nappo.Level = 2);
        // The next level has 12 * 0.94 = 11.28 seconds, cut to 11.2, which is 0.8 less than 12.
        // The level counts from zero, so 2 is the player's level 3. Subtracting floats doesn't
        // give exactly -0.8, hence the comparer.
        Assert.Equal((12f, -0.8f), (model.PerkCooldown, model.PerkCooldownGain), new Rounded());
        _friends.Change(static nappo => nappo.Level = 10);
        Assert.Equal((0f, 0f, 0f, 0f), (model.PerkCooldownGain, model.PerkDurationGain, model.WeaponAttackGain, model.RageWeaponAttackGain));
    }

    [Fact]
    public void StatisticsFollowTheEquippedWeapon()
    {
        var model = _stage.Manager.ShowView<ArsenalUpgradeCharacterViewModel, ArsenalUpgradeCharacterModel>()!;
        model.InitializeFromRxArsenalCharacter(_friends.Nappo);
        ScreenInput.Run(_host, 0.2f);
        Assert.True(ScreenInput.IsShown("Water pistol"));
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        // Closing the screen resets its model, so the second visit has to show and initialize it
        // again.
        Assert.False(model.IsInitialized);

        model = _stage.Manager.ShowView<ArsenalUpgradeCharacterViewModel, ArsenalUpgradeCharacterModel>()!;
        model.InitializeFromRxArsenalCharacter(_friends.Nappo);
        // The weapon changes while the screen is already open, so the new name can appear only if
        // the model follows the pushed profile.
        _friends.Change(static nappo => nappo.MainWeapon =
            BaseDataFacade.Instance.WeaponDefs.Values.Single(static weapon => weapon.Name == "bubble_blower").Id);
        ScreenInput.Run(_host, 0.2f);
        Assert.True(ScreenInput.IsShown("Bubble blower"));
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void DoubleClickBuysOneLevel()
    {
        // Enough for several levels.
        (_friends.Cards, _friends.Krobles) = (500, 90000);
        // Changes nothing on Nappo, but pushes the cards and krobles set above.
        _friends.Change(static _ => { });
        var model = OpenStairs();
        // The level counts from zero and equals the number of unlocked stairs. One upgrade raises
        // both from 3 to 4.
        Assert.Equal((3, 3), (model.Level, model.UpgradeItemModels.Count(static item => !item.IsLocked)));
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Press(_host, Key.Space);
        // Waits at most 10 * 0.05 = 0.5 seconds, in small steps, so that the next key press comes
        // right after the rewards appear. A single long Run would miss the short time in which
        // keys are ignored.
        for (var i = 0; i < 10 && !ScreenInput.IsShown("Continue"); i++)
            ScreenInput.Run(_host, 0.05f);
        // The rewards have only just appeared, so the key is ignored.
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal(1, _friends.Upgrades);
        Assert.Equal((4, 4), (model.Level, model.UpgradeItemModels.Count(static item => !item.IsLocked)));
        // Still shown, which proves that the early key press didn't close the rewards.
        Assert.True(ScreenInput.IsShown("Continue"));
        // The second press doesn't buy the next level.
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal((1, false), (_friends.Upgrades, ScreenInput.IsShown("Continue")));
        Assert.Empty(TestLog.Shared.Take());
    }

    /// <summary>
    /// The price is 15 cards and 800 krobles. The rows have exactly enough, one card too few and
    /// one kroble too few. Missing cards lead to the shop's chests, while missing krobles open no
    /// shop, so the expected category is null.
    /// </summary>
    [Theory]
    [InlineData(15, 800, 1, null)]
    [InlineData(14, 800, 0, ClientStoreGroupType.Chests)]
    [InlineData(15, 799, 0, null)]
    public void UnaffordableUpgradesAreNotRequested(int cards, int krobles, int upgrades, ClientStoreGroupType? shop)
    {
        (_friends.Cards, _friends.Krobles) = (cards, krobles);
        _friends.Change(static _ => { });
        OpenStairs();
        // If the upgrade is affordable, the button also contains the price.
        Assert.Equal(upgrades == 0, ScreenInput.IsShown("Upgrade"));
        ScreenInput.Press(_host, Key.Space);
        ScreenInput.Run(_host, 2f);
        Assert.Equal(upgrades, _friends.Upgrades);
        // This tab has the cards of the character.
        Assert.Equal(
            shop,
            _stage.Canvas.SceneObject.GetComponentInChildren<ShopView>()?.ViewModel!.Model.Categories.Single(static tab => tab.IsActive).CategoryType);
    }

    /// <summary>
    /// The stair is an index from zero into UpgradeItemModels. A null popup stands for a stair that
    /// opens no choice of equipment.
    /// </summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(2, "Weapon")]
    [InlineData(5, "Rage weapon")]
    [InlineData(8, "Perk")]
    public void SlotsOnTheStairsOpenTheirItems(int stair, string? popup)
    {
        OpenStairs().UpgradeItemModels[stair].TransitionRequest();
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal(popup is not null, ScreenInput.IsShown("Choose one for the next match"));
        // For a null popup both sides are false, and the && keeps IsShown from being called with
        // null.
        Assert.Equal(popup is not null, popup is not null && ScreenInput.IsShown(popup));
    }

    [Theory]
    [InlineData("Water pistol", "Weapon")]
    [InlineData("Garden hose", "Rage weapon")]
    [InlineData("Lullaby", "Perk")]
    public void EquipmentCardsOpenTheirSelection(string card, string popup)
    {
        var numbers = _stage.Manager.ShowView<ArsenalUpgradeCharacterViewModel, ArsenalUpgradeCharacterModel>()!;
        numbers.InitializeFromRxArsenalCharacter(_friends.Nappo);
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Click(_host, card);
        ScreenInput.Run(_host, 0.3f);
        Assert.True(ScreenInput.IsShown(popup));
        // Escape closes only one screen.
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.3f);
        // The model would be reset if its screen had closed too, so IsInitialized shows that
        // Escape closed just the choice on top.
        Assert.Equal((false, true), (ScreenInput.IsShown("Choose one for the next match"), numbers.IsInitialized));
    }

    /// <summary>Krobles can be spent before they have reached their counter.</summary>
    [Fact]
    public void KroblesFromQuestsCanBeSpentImmediately()
    {
        _friends.Krobles = 700;
        _friends.Change(static _ => { });
        var model = OpenStairs();
        _friends.Krobles = 800;
        // The first push left _sentKrobles at 700, so this one reports a gain of 100 from a quest.
        // The model must have all 800 at once, which is why no Run comes before the check.
        _friends.Change(static _ => { }, UserProfileChangeType.Quest);
        Assert.Equal(800, model.CurrentKrobles);
    }

    /// <summary>An attribute with a value, and one that has none.</summary>
    [Theory]
    [InlineData(AttributeTypeForUi.Health, "110")]
    [InlineData(AttributeTypeForUi.PerkTarget, "UNHANDLED_ATTRIBUTE_TYPE: PerkTarget")]
    public void UpgradesWithoutAValueShowTheAttributeName(AttributeTypeForUi attribute, string text)
    {
        // The item is used here without the stairs, so the test itself has to initialize and
        // dispose it.
        using var item = new ArsenalRoadOfUpgradeItemModel(NullLogger.Instance);
        item.Initialize();
        item.InitializeFromRxArsenalCharacter(_friends.Nappo, new() { Attribute = attribute }, ArsenalRoadOfUpgradeItemModel.ForceRenderMode.Equipment);
        Assert.Equal(text, item.UpgradeText);
    }

    /// <summary>
    /// Opens the stairs for Nappo and lets the screen settle. The returned model follows later
    /// pushes, so tests can go on reading it.
    /// </summary>
    private ArsenalRoadOfUpgradeModel OpenStairs()
    {
        var model = _stage.Manager.ShowView<ArsenalRoadOfUpgradeViewModel, ArsenalRoadOfUpgradeModel>()!;
        model.InitializeFromArsenalCharacterModel(_friends.Nappo);
        ScreenInput.Run(_host, 0.3f);
        return model;
    }

    /// <summary>
    /// Treats two pairs as equal if both numbers differ by less than 0.01.
    /// </summary>
    private sealed class Rounded : IEqualityComparer<(float, float)>
    {
        public bool Equals((float, float) one, (float, float) other) =>
            MathF.Abs(one.Item1 - other.Item1) < 0.01f && MathF.Abs(one.Item2 - other.Item2) < 0.01f;

        /// <summary>
        /// Pairs that count as equal need the same hash code. With a tolerance, a constant is the
        /// simple way to ensure that.
        /// </summary>
        public int GetHashCode((float, float) pair) => 0;
    }

    private sealed class Friends : ArsenalScene
    {
        /// <summary>
        /// Counts from zero, so 3 is the level 4 named in the summary above.
        /// </summary>
        private byte _level = 3;
        /// <summary>
        /// The amount in the last push, from which the next difference is worked out. It has to
        /// start equal to Krobles, or the first push would report a change that never happened.
        /// </summary>
        private int _sentKrobles = 800;

        public int Cards { get; set; } = 15;

        public int Krobles { get; set; } = 800;

        public int Upgrades { get; private set; }

        public IRxArsenalCharacter Nappo => Find("nappo");

        /// <summary>
        /// Applies the action to Nappo in a new profile and pushes that. What the action sets isn't
        /// kept: the next profile gets its level from _level again, so a level set here lasts until
        /// the next push.
        /// </summary>
        public void Change(Action<UserCharacterDto> change, UserProfileChangeType type = UserProfileChangeType.Undefined)
        {
            var profile = CreateProfile();
            change(profile.Characters[Nappo.Id]);
            // The difference is counted from the previous push. After an upgrade that takes 800
            // krobles down to 0, it is -800.
            Push(new PlayerMessage.ChangeProfileS2C
            {
                Profile = profile,
                ChangeType = type,
                Diff = new() { ResourcesDiff = new() { [ResourceType.Krobles] = Krobles - _sentKrobles } },
            });
            // Must follow the push, as the difference above needs the old amount.
            _sentKrobles = Krobles;
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            var nappo = profile.Characters[FindCharacter("nappo").Id];
            (nappo.Level, nappo.Cards) = (_level, Cards);
            profile.Resources[ResourceType.Krobles] = Krobles;
            return profile;
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
        {
            if (request is not PlayerMessage.UpdateCharacterC2S)
                return base.Answer(request);
            Upgrades++;
            _level++;
            Cards -= 15;
            Krobles -= 800;
            // The profile with the new level and the lower amounts goes out before the reply to
            // the request.
            Change(static _ => { });
            return new PlayerMessage.UpdateCharacterS2C { Status = UpdateInventoryStatus.Success };
        }
    }
}
