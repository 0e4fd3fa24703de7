using System.Runtime;
using Engine.Storage;

namespace Engine.Hosting;

/// <summary>
/// Prevents stuttering by compiling methods in advance. The runtime records which methods each phase of the game calls. When that phase begins the
/// next time the program runs, it compiles them on another thread.
/// </summary>
public static class KnownMethods
{
    private const string Folder = "compiled";

    private static readonly HashSet<string> PreparedPhases = [];

    /// <summary>Begins a phase of the game, which lasts until another phase begins for the first time or the program ends.</summary>
    public static void Prepare(string phase)
    {
        // The second time everything is compiled already, and starting again would replace the complete record.
        if (!PreparedPhases.Add(phase))
            return;
        try
        {
            var folder = Directory.CreateDirectory(Path.Combine(UserFolder.Path, Folder)).FullName;
            ProfileOptimization.SetProfileRoot(folder);
            ProfileOptimization.StartProfile(phase);
            // The runtime has read the record by now, and writes a new one when the phase ends. A damaged record crashes the program, which must not
            // happen again at every start.
            File.Delete(Path.Combine(folder, phase));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The disk is full, another instance of the game is reading the file, or it belongs to an administrator.
        }
    }
}
