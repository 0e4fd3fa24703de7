/*
 * Checks that the client's unique id survives a start at which its preferences file can't be
 * opened. Three starts share one file: the first creates the id, the second runs into a lock, and
 * the third must still find the first id.
 */
using Client.Platform;
using Engine.Storage;
using Screens.Storage;

namespace Client.Tests.Platform;

public class ClientIdentityTests
{
    [Fact]
    public void TheClientKeepsItsIdEvenIfItsPreferencesAreLockedAtTheStart()
    {
        var folder = Directory.CreateTempSubdirectory();
        var path = Path.Combine(folder.FullName, "preferences.json");
        try
        {
            var first = Start();
            // Backups and virus scanners lock files like this.
            using (var held = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None))
                Start(held.Dispose);
            Assert.Equal(first, Start());
        }
        finally
        {
            folder.Delete(recursive: true);
        }

        string Start(Action? letGo = null)
        {
            using var preferences = new Preferences(path);
            var number = new ClientIdentity(new VellumLocalPlayerPrefs(preferences)).UniqueId;
            // The lock ends before the preferences are disposed, so a wrong id written at that
            // point would reach the file.
            letGo?.Invoke();
            return number;
        }
    }
}
