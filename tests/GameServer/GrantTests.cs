/*
 * Tests ProfileChange.Grant, which turns a piece of stuff into rewards and books them in a
 * profile. One test opens each chest with a rigged Random, one grants all stuff and looks for
 * types without any effect, and one checks what replaces items that the player already has. The
 * grants work on a ProfileChange over a new player's save, and the results are read from the
 * change. The definitions have to be loaded first, because the tests look up all stuff in
 * BaseDataFacade.
 */
using System.Text.Json;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Server.Definitions;
using GameServer.Players;

namespace GameServer.Tests;

public class GrantTests
{
    private const int Blotta = 2;
    private const int Cake = 4002;
    /// <summary>
    /// Belongs to Blotta: its duplicates are expected as cards in that character's entry.
    /// </summary>
    private const int PaintRoller = 302;

    /// <summary>Only players would notice a row that is never drawn.</summary>
    [Fact]
    public void TheLastRowOfEachGroupInAChestCanBeDrawn()
    {
        TestContent.Load();
        var now = new DateTime(2026, 5, 5, 12, 0, 0, DateTimeKind.Utc);
        foreach (var chest in BaseDataFacade.Instance.ChestDefs.Values)
        {
            // Each chest gets a new player. Otherwise items from earlier chests would be
            // duplicates and be replaced, and their ids would be missing below.
            var change = new ProfileChange(new Player(NewPlayers.Create(now, new Random(1))));
            // The highest ticket should fall to the last row of a group. If the draw's range is
            // too small for the weights of the rows, an earlier row comes out instead.
            var given = change.Grant(
                new() { StuffId = StuffModel.StuffId(StuffTypeCode.Chest, SlotCode.Any, chest.Id), Amount = 1 },
                TestContent.Rules, now, new HighestTicket());
            // The first argument is the superset: the chest may give more than the last rows, but
            // none of them may be missing.
            Assert.Subset(
                given.Select(static reward => reward.StuffId).ToHashSet(),
                chest.Items.GroupBy(static item => item.Group).Select(static group => group.Last().StuffId).ToHashSet());
        }
    }

    /// <summary>Clients show a reward even if the server hasn't really given it.</summary>
    [Fact]
    public void EveryKindOfRewardChangesTheProfile()
    {
        TestContent.Load();
        var now = new DateTime(2026, 5, 5, 12, 0, 0, DateTimeKind.Utc);
        var save = NewPlayers.Create(now, new Random(1));
        ProfileUpkeep.Apply(save, now, TestContent.Rules);
        // Taken after the upkeep, whose own changes would otherwise look like the effect of a
        // reward.
        var before = Write(save);
        // A type is reported only if none of its stuff changes anything, so a single effective
        // item is enough. The failure lists the types.
        Assert.Empty(BaseDataFacade.Instance.StuffDefs.Values.GroupBy(static stuff => stuff.TypeId).Where(kind => kind.All(stuff =>
        {
            // Each grant starts from the same save, so this relies on ProfileChange leaving the
            // given save untouched.
            var change = new ProfileChange(new Player(save));
            change.Grant(new() { StuffId = stuff.Id, Amount = 1 }, TestContent.Rules, now, new Random(1));
            return Write(change.Save) == before;
        })).Select(static kind => kind.Key));

        // The serializer skips public fields by default, and changes in them would go unnoticed.
        static string Write(PlayerSave save) => JsonSerializer.Serialize(save, new JsonSerializerOptions { IncludeFields = true });
    }

    /// <summary>Players always get something useful, and the client shows what it is.</summary>
    [Theory]
    [InlineData("Character", Blotta, "unknown", "1 Character", 0, 0, 0)]
    [InlineData("Character", Blotta, "known", "30 Character cards", 30, 0, 0)]
    [InlineData("Character", Blotta, "grown up", "300 Krobles", 0, 0, 300)]
    [InlineData("Character cards", Blotta, "known", "1 Character cards", 1, 0, 0)]
    [InlineData("Character cards", Blotta, "grown up", "10 Krobles", 0, 0, 10)]
    [InlineData("Inventory", Cake, "unknown", "1 Inventory", 0, 0, 0)]
    [InlineData("Inventory", Cake, "known", "120 Krobles", 0, 0, 120)]
    [InlineData("Inventory cards", Cake, "unknown", "1 Inventory cards", 0, 1, 0)]
    [InlineData("Inventory cards", Cake, "known", "60 Krobles", 0, 0, 60)]
    // A duplicate weapon becomes cards of its character.
    [InlineData("Inventory", PaintRoller, "known", "5 Character cards", 5, 0, 0)]
    public void ItemsThatThePlayerHasAreReplacedByUsefulOnes(
        string kind, int id, string state, string expected, int cards, int cardsOfLook, int krobles)
    {
        TestContent.Load();
        var definitions = BaseDataFacade.Instance;
        var now = new DateTime(2026, 5, 5, 12, 0, 0, DateTimeKind.Utc);
        var change = new ProfileChange(new Player(NewPlayers.Create(now, new Random(1))));
        var (profile, isGrownUp) = (change.Profile, state == "grown up");
        if (state != "unknown")
        {
            // The last level is one less than the number of requirements, so with 10 of them it is
            // 9. Cards have no use there and become Krobles.
            profile.Characters[Blotta] = new() { Level = (byte)(isGrownUp ? definitions.CharacterUpgradeRequirementsDefs.Count - 1 : 0) };
            profile.CustomizationItems[id] = new() { Level = 1 };
        }
        var slot = kind.EndsWith("cards", StringComparison.Ordinal) ? SlotCode.InventoryCard : SlotCode.InventorySelf;
        var stuff = definitions.StuffModel.GetStuffDef(Enum.Parse<StuffTypeCode>(kind.Split(' ')[0]), slot, id);
        // Fixed rates keep the expected numbers independent of the real rules. A second cake is
        // worth 2 cards of 60 Krobles, so 120; a grown-up Blotta is worth 30 cards of 10, so 300.
        var rules = new HostTable
        {
            Doubles = new() { CardsForCharacter = 30, CardsForLook = 2, CardsForWeapon = 5, KroblesForCard = 10, KroblesForLookCard = 60 },
        };
        // A replacement comes instead of the item, not in addition to it, so there is exactly one
        // reward.
        var given = Assert.Single(change.Grant(new() { StuffId = stuff.Id }, rules, now, new Random(1)));
        var definition = definitions.StuffDefs[given.StuffId];
        Assert.Equal(
            expected,
            $"{given.Amount} {(definition.TypeId == StuffTypeCode.Resources ? (ResourceType)definition.EntityId : definition.TypeId)}"
            + (definition.SlotId == SlotCode.InventoryCard ? " cards" : ""));
        // Zero if the item was given as it is; otherwise the id of the item that was replaced.
        Assert.Equal(given.StuffId == stuff.Id ? 0 : stuff.Id, given.InitialStuffId);
        // Read from the profile, not from the reward, to prove that the reward was booked. A
        // missing entry counts as 0 cards.
        Assert.Equal(
            (cards, cardsOfLook, krobles),
            (profile.Characters.GetValueOrDefault(Blotta)?.Cards ?? 0,
                profile.CustomizationItems.GetValueOrDefault(Cake)?.Cards ?? 0,
                change[ResourceType.Krobles]));
    }

    private sealed class HighestTicket : Random
    {
        /// <summary>
        /// The upper end is exclusive, so Next(10) gives 9, the highest possible result.
        /// </summary>
        public override int Next(int maxValue) => maxValue - 1;

        public override int Next(int minValue, int maxValue) => maxValue - 1;
    }
}
