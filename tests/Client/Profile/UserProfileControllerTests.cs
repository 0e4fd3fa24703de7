/*
 * Checks how UserProfileController applies the profile changes that the server pushes, and how
 * licences are looked up. The constructor fills the profile before it subscribes, and the
 * subscriptions write krobles and names into one list, so the tests can compare their order.
 * Change builds the messages, and the fake server delivers them to the controller.
 */
using Client.Profile;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;

namespace Client.Tests.Profile;

public sealed class UserProfileControllerTests
{
    private readonly FakeServer _server = new();
    private readonly UserProfileController _profile;
    private readonly List<string> _heard = [];

    public UserProfileControllerTests()
    {
        _profile = TestProfile.Create(_server);
        _profile.Initialize(new() { Name = "Zoe", Resources = new() { [ResourceType.Krobles] = 100 } });
        // This stream starts with the current amount, so "100" is heard at once. The name below is
        // only heard when it changes, so "Zoe" never appears.
        _profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(value => _heard.Add($"{value}"));
        _profile.When(profile => profile.Name).Subscribe(name => _heard.Add(name!));
    }

    [Fact]
    public void ResourceChangesArePublishedBeforeOtherChangesOfTheProfile()
    {
        // The profile in this message has a total of 0, but a battle only applies the difference:
        // 100 + 25 = 125. The repetition with a difference of 0 and the same name is not heard at
        // all.
        Change(UserProfileChangeType.Battle, "Bo", diff: 25);
        Change(UserProfileChangeType.Battle, "Bo", diff: 0);
        // Loading the whole profile replaces the amounts without reporting changes.
        Change(UserProfileChangeType.InitProfile, "Al", total: 10);
        // This message has no profile and no change type, and its difference is not applied: the
        // amount stays at 10.
        _server.Push(new PlayerMessage.ChangeProfileS2C { Diff = new() { ResourcesDiff = { [ResourceType.Krobles] = 5 } } });
        Assert.Equal(["100", "125", "Bo", "Al"], _heard);
        Assert.Equal(10, _profile.Resources[ResourceType.Krobles]);
    }

    [Fact]
    public void EachChangeIsAppliedOnlyOnceAfterARestart()
    {
        _profile.Dispose();
        // Initialize subscribes to the server again. If Dispose left the old subscription in
        // place, the difference would count twice and give 102.
        _profile.Initialize(new() { Resources = new() { [ResourceType.Krobles] = 100 } });
        Change(UserProfileChangeType.Quest, "Bo", diff: 1);
        Assert.Equal(101, _profile.Resources[ResourceType.Krobles]);
    }

    /// <summary>
    /// An entry grants a licence if its flags contain the wanted ones. Vip includes RoleAdSkip, but
    /// not the other way round.
    /// </summary>
    [Theory]
    [InlineData(LicenceFlags.Vip, LicenceFlags.RoleAdSkip, true)]
    [InlineData(LicenceFlags.RoleAdSkip, LicenceFlags.Vip, false)]
    [InlineData(LicenceFlags.RoleVipPass | LicenceFlags.ModSubscription2, LicenceFlags.RoleVipPass, true)]
    public void ALicenceEntryMayGrantSeveralLicences(LicenceFlags held, LicenceFlags wanted, bool isGranted)
    {
        var end = new DateTime(2030, 1, 1);
        var licences = new LicenceData(new Dictionary<LicenceFlags, DateTime> { [held] = end });
        Assert.Equal(isGranted, licences.HasLicence(wanted));
        // The date comes from the entry that grants the licence. Without one, the result is the
        // default date.
        Assert.Equal(isGranted ? end : default, licences.GetLicenceExpireDate(wanted));
        Assert.Equal(held.HasFlag(LicenceFlags.ModSubscription2) ? 2 : 0, licences.GetSubscriptionModifier());
    }

    /// <summary>
    /// Sends both a difference and a total. InitProfile takes the total, while the other types used
    /// here add the difference.
    /// </summary>
    private void Change(UserProfileChangeType type, string name, int diff = 0, int total = 0) => _server.Push(new PlayerMessage.ChangeProfileS2C
    {
        ChangeType = type,
        Profile = new UserProfileEntry { Name = name, Resources = new() { [ResourceType.Krobles] = total } },
        Diff = new() { ResourcesDiff = { [ResourceType.Krobles] = diff } },
    });
}
