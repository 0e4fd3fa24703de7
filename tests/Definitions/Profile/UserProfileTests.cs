/*
 * Checks questions that are asked about a player's profile: whether an item is owned, whether
 * resources suffice and which statistics result. It also checks the choice of the current battle
 * pass season and the validation of player names. The profile tests share one static entry, which
 * they only read.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Entities.Profile;
using Game.Common.Helpers;
using static Game.Common.Protocol.PlayerMessage;

namespace Definitions.Tests.Profile;

public class UserProfileTests
{
    /// <summary>
    /// Champ and Badges are null on purpose, because the statistics must cope with a profile that
    /// lacks them.
    /// </summary>
    private static readonly UserProfileEntry Profile = new()
    {
        Characters = new() { [1] = new() },
        CustomizationItems = new() { [6101] = new() },
        BpPremiums = [4],
        Resources = new() { [ResourceType.Krobles] = 100, [ResourceType.BattleFirstPlaceCount] = 7 },
        Champ = null,
        Badges = null,
    };

    /// <summary>
    /// The slot matters for characters: the card of character 1 is not the character itself, so it
    /// does not count. A battle pass premium counts even with the card slot, and resources are not
    /// owned things.
    /// </summary>
    [Theory]
    [InlineData(StuffTypeCode.Character, SlotCode.InventorySelf, 1, true)]
    [InlineData(StuffTypeCode.Character, SlotCode.InventoryCard, 1, false)]
    [InlineData(StuffTypeCode.Character, SlotCode.InventorySelf, 2, false)]
    [InlineData(StuffTypeCode.Inventory, SlotCode.InventorySelf, 6101, true)]
    [InlineData(StuffTypeCode.BattlePassPremium, SlotCode.InventoryCard, 4, true)]
    [InlineData(StuffTypeCode.Resources, SlotCode.Any, 1, false)]
    public void OnlyThingsThemselvesCountAsOwned(StuffTypeCode type, SlotCode slot, int entity, bool isHanded) =>
        Assert.Equal(isHanded, Profile.IsHanded(new() { TypeId = type, SlotId = slot, EntityId = entity }));

    [Fact]
    public void ConditionIsMetIfEveryResourceSuffices()
    {
        // The amount must be at least the required one, so exactly 100 suffices. GoldKrobles is
        // missing in the profile and counts as 0, which meets a requirement of 0 but not of 1.
        Assert.True(Profile.CheckCondition(new Dictionary<ResourceType, int> { [ResourceType.Krobles] = 100, [ResourceType.GoldKrobles] = 0 }));
        Assert.False(Profile.CheckCondition(new Dictionary<ResourceType, int> { [ResourceType.Krobles] = 100, [ResourceType.GoldKrobles] = 1 }));
    }

    [Fact]
    public void MissingProfileValuesHaveDefaultsInTheStatistics()
    {
        var stats = Profile.ToStats()!;
        // The wins come from the BattleFirstPlaceCount resource, and the unlocked characters are
        // the entries of Characters. The two zeros stand for a missing resource and the missing
        // Champ.
        Assert.Equal((7, 0, 0, 1), (stats.BattleWinCount, stats.BattleCount, stats.MaxChampLeague, stats.UnlockedCharacters));
        Assert.NotNull(stats.Badges);
    }

    [Fact]
    public void CurrentSeasonIsTheOneThatStartedLast()
    {
        var now = DateTime.UtcNow;
        // The seasons are deliberately unsorted. The one at index 2 started a day ago and is the
        // latest that has begun; the one that starts in nine days must be ignored. Whole days keep
        // the result independent of the time that the test takes.
        var pass = new BattlePassDef { Seasons = [.. new[] { -9, 9, -1, -5 }.Select(days => new BattlePassSeasonDef { StartedAt = now.AddDays(days) })] };
        Assert.Same(pass.Seasons[2], pass.GetCurrentSeason());
    }

    /// <summary>
    /// The length is checked after trimming: 4 and 12 characters pass, 3 and 13 do not. The trimmed
    /// name is returned even if it is refused, and null stays null.
    /// </summary>
    [Theory]
    [InlineData("  abcd ", "abcd", ChangeNameStatus.Success)]
    [InlineData("twelve chars", "twelve chars", ChangeNameStatus.Success)]
    [InlineData("thirteen char", "thirteen char", ChangeNameStatus.InvalidLength)]
    [InlineData("   abc   ", "abc", ChangeNameStatus.InvalidLength)]
    [InlineData(null, null, ChangeNameStatus.InvalidLength)]
    public void NamesAreTrimmedAndTheirLengthIsChecked(string? name, string? expected, ChangeNameStatus expectedStatus)
    {
        var isValid = UserProfileName.TryFixAndValidate(name, out var nameFixed, out var status);
        Assert.Equal((expected, expectedStatus, expectedStatus == ChangeNameStatus.Success), (nameFixed, status, isValid));
    }
}
