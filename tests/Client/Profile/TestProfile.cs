/*
 * Builds a profile controller on fakes for the tests. The controller and its seen entities share
 * the same preferences, and the caller still has to call Initialize with a profile.
 */
using Client.Features;
using Client.Profile;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Storage;

namespace Client.Tests.Profile;

internal static class TestProfile
{
    public static UserProfileController Create(FakeServer? server = null, FakePreferences? preferences = null)
    {
        preferences ??= new FakePreferences();
        return new UserProfileController(
            server ?? new FakeServer(), new AnalyticSystem(),
            new SeenEntitiesManager(new SeenEntitiesPrefsIO(preferences, new JsonAdapter(), NullLogger.Instance)),
            preferences, NullLogger.Instance);
    }
}
