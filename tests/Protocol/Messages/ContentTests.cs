/*
 * Checks values that messages and entities compute from their own contents: resource balances
 * after a profile change, the user id of an account, the total of a match reward and the groups of
 * quest icons. The objects are built in memory, so no bytes are involved. In the resource test the
 * order matters, because each call of Apply starts from the balances the previous one left.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Account;
using Game.Common.Entities.Enums;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;

namespace Protocol.Tests.Messages;

/// <summary>Tests what is computed from the contents of messages.</summary>
public class ContentTests
{
    [Fact]
    public void ProfileChangesUpdateTheResources()
    {
        var resources = new ProfileResources();
        resources.Replace(new UserProfileEntry { Resources = { [ResourceType.Krobles] = 100, [ResourceType.GoldKrobles] = 5 } });

        // Krobles go from 100 to 70 by the difference, and the 500 in the profile is ignored. A
        // gain of 0 is not reported, and BattlePoints, which have no balance yet, count from 0.
        var change = Change(UserProfileChangeType.Quest, (ResourceType.Krobles, -30), (ResourceType.GoldKrobles, 0), (ResourceType.BattlePoints, 4));
        Assert.Equal(
            [new(UserProfileChangeType.Quest, ResourceType.Krobles, 100, 70), new(UserProfileChangeType.Quest, ResourceType.BattlePoints, 0, 4)],
            resources.Apply(change));

        // Without a profile the difference is not applied either, or Krobles would drop to 40.
        change.Profile = null;
        Assert.Empty(resources.Apply(change));
        Assert.Equal(70, resources[ResourceType.Krobles]);

        // InitProfile takes the balances from the profile instead of the difference. GoldKrobles
        // stay at 5: the gain of 1 is not added, and being absent from the profile doesn't clear
        // them.
        Assert.Empty(resources.Apply(Change(UserProfileChangeType.InitProfile, (ResourceType.GoldKrobles, 1))));
        Assert.Equal((500, 5), (resources[ResourceType.Krobles], resources[ResourceType.GoldKrobles]));

        static PlayerMessage.ChangeProfileS2C Change(UserProfileChangeType type, params (ResourceType Resource, int Gain)[] gains) => new()
        {
            ChangeType = type,
            Profile = new UserProfileEntry { Resources = { [ResourceType.Krobles] = 500 } },
            Diff = new UserProfileDiffDto { ResourcesDiff = gains.ToDictionary(static gain => gain.Resource, static gain => gain.Gain) },
        };
    }

    /// <summary>
    /// Apple accounts are looked up by another key than Google accounts. Without a matching key the
    /// id is empty, not null.
    /// </summary>
    [Theory]
    [InlineData(AccountTypeCode.SocialApple, "sub", "7")]
    [InlineData(AccountTypeCode.SocialGoogle, "provider_account_id", "7")]
    [InlineData(AccountTypeCode.SocialGoogle, "sub", "")]
    [InlineData(AccountTypeCode.Facebook, "sub", "")]
    public void AccountUsesTheUserIdOfItsProvider(AccountTypeCode type, string key, string id) =>
        Assert.Equal(id, new AccountEntry { AccountType = type, ProfileData = new() { [key] = "7" } }.ToInfo().UserId);

    [Fact]
    public void TotalRewardIsTheSumOfItsParts()
    {
        // 10 + 5 + 3 + 2 + 1 + 4 = 25. The 100 for the treasury must stay out of the total.
        var received = new PlayerMatchRewardDetailedDto
        {
            BaseValue = 10,
            EnemyBonus = 5,
            FromIncreased = 3,
            FromMultipliers = 2,
            ToBeSubtractedFromTreasury = 100,
            FromAdBonus = 1,
            FromMmBooster = 4,
        };
        var reward = new PlayerMatchRewardDto { DetailedReceived = new() { Krobles = received }, DetailedCollected = new() };
        Assert.Equal(25, reward.DetailedActual!.Krobles!.Total);
        // The flag switches DetailedActual from the received to the collected details.
        reward.IsFirstEmptied = true;
        Assert.Same(reward.DetailedCollected, reward.DetailedActual);
    }

    /// <summary>
    /// The rows lie on both sides of each border: modes are 5 to 9, characters 6001 to 6013.
    /// </summary>
    [Theory]
    [InlineData(-1, false, false)]
    [InlineData(4, false, false)]
    [InlineData(5, false, true)]
    [InlineData(9, false, true)]
    [InlineData(10, false, false)]
    [InlineData(6000, false, false)]
    [InlineData(6001, true, false)]
    [InlineData(6013, true, false)]
    [InlineData(6014, false, false)]
    public void QuestIconsOfCharactersAndModesAreRecognized(int icon, bool isCharacter, bool isMode) =>
        Assert.Equal((isCharacter, isMode), (((QuestIcon)icon).IsCharacter(), ((QuestIcon)icon).IsMode()));
}
