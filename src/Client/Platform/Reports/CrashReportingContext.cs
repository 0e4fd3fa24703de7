using System.Globalization;
using Client.App;
using Core.Logging;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>
/// Leaves a file behind when the program dies of an error: what it was, and what happened before. The player may send it to whom he likes.
/// </summary>
/// <param name="clientIdentity">Tells which build it was.</param>
public sealed class CrashReportingContext(IClientIdentity clientIdentity, ILogger log) : IAppService
{
    private const int LastLines = 200;
    private const int MostFiles = 10;

    public static string Folder => Path.Combine(UserFolder.Path, "crashes");

    public void Initialize() => AppDomain.CurrentDomain.UnhandledException += HandleCrash;

    public void Dispose() => AppDomain.CurrentDomain.UnhandledException -= HandleCrash;

    internal void Write(object error)
    {
        try
        {
            var folder = Directory.CreateDirectory(Folder);
            foreach (var old in folder.GetFiles().OrderByDescending(static file => file.Name).Skip(MostFiles - 1))
                old.Delete();
            var path = Path.Combine(folder.FullName, string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH-mm-ss}.txt"));
            File.WriteAllLines(path, [clientIdentity.GameVersion.ToString()!, $"{error}", "", .. ReadLog()]);
        }
        catch (Exception failure)
        {
            // It must not hide the error that it tells of.
            log.Error("The crash can't be written down", failure);
        }
    }

    private static IEnumerable<string> ReadLog() => File.Exists(LogConfiguration.File) ? File.ReadLines(LogConfiguration.File).TakeLast(LastLines) : [];

    private void HandleCrash(object sender, UnhandledExceptionEventArgs crash) => Write(crash.ExceptionObject);
}
