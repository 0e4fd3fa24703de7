/*
 * Checks at which reputation the trigger for the notification permission asks the player, with the
 * profile and the trigger sharing one set of fake preferences.
 */
using Client.Platform;
using Client.Tests.Profile;
using Game.Common.Definitions.Enums;

namespace Client.Tests.Platform;

public sealed class PermissionTests
{
    [Fact]
    public void NotificationPermissionIsRequestedAtAMinimumReputationAndAgainMuchLater()
    {
        var preferences = new FakePreferences();
        var profile = TestProfile.Create(preferences: preferences);
        var trigger = new DevicePermissionTriggerNotifications(profile, preferences);
        Assert.False(IsAsked(null));
        // The filter keeps the values that behave as expected, so a missing number in the failure
        // names the wrong one. The values run upwards through one trigger: 120 asks, 269 does not,
        // 270 asks again.
        Assert.Equal([119, 120, 269, 270], new[] { 119, 120, 269, 270 }.Where(reputation => IsAsked(reputation) == reputation is 120 or 270));

        bool IsAsked(int? reputation)
        {
            profile.Initialize(new() { Resources = reputation is { } value ? new() { [ResourceType.TotalReputation] = value } : [] });
            return !trigger.Validate(default);
        }
    }
}
