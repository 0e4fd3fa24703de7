using System.Globalization;
using Client.App;
using Core.Logging;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Writes a report file when the program crashes, with the error and the last log entries. The file stays on the player's machine.</summary>
/// <param name="clientIdentity">Provides the version for the report.</param>
public sealed class CrashReportingContext(IClientIdentity clientIdentity, ILogger log) : IAppService
{
    private const int LastLines = 200;
    private const int MaxFiles = 10;

    public static string Folder => Path.Combine(UserFolder.Path, "crashes");

    public void Initialize() => AppDomain.CurrentDomain.UnhandledException += HandleCrash;

    public void Dispose() => AppDomain.CurrentDomain.UnhandledException -= HandleCrash;

    internal void Write(object error)
    {
        try
        {
            var folder = Directory.CreateDirectory(Folder);
            foreach (var old in folder.GetFiles().OrderByDescending(static file => file.Name).Skip(MaxFiles - 1))
                old.Delete();
            var path = Path.Combine(folder.FullName, string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH-mm-ss}.txt"));
            File.WriteAllLines(path, [clientIdentity.GameVersion.ToString()!, $"{error}", "", .. ReadLog()]);
        }
        catch (Exception failure)
        {
            // A failure to write the report must not hide the original error.
            log.Error("The crash report can't be written", failure);
        }
    }

    private static IEnumerable<string> ReadLog() => File.Exists(LogConfiguration.File) ? File.ReadLines(LogConfiguration.File).TakeLast(LastLines) : [];

    private void HandleCrash(object sender, UnhandledExceptionEventArgs crash) => Write(crash.ExceptionObject);
}
