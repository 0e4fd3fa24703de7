using System.Runtime;
using Engine.Storage;

namespace Engine.Hosting;

/// <summary>
/// Methods are compiled when they are first called, and single frames would wait for dozens of them. So the runtime remembers what each
/// part of the game has called, and the next time another thread compiles it as soon as the part begins.
/// </summary>
public static class KnownMethods
{
    private const string Folder = "compiled";

    private static readonly HashSet<string> Begun = [];

    /// <summary>The part lasts until another one begins for the first time, or the program ends.</summary>
    public static void Prepare(string part)
    {
        // A second time everything is compiled already, and what is remembered would be lost.
        if (!Begun.Add(part))
            return;
        var folder = Directory.CreateDirectory(Path.Combine(UserFolder.Path, Folder)).FullName;
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile(part);
        try
        {
            // It is read by now, and written anew when the part ends. A damaged one ends the program, and would do so at every start.
            File.Delete(Path.Combine(folder, part));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another window reads it, or it is an administrator's.
        }
    }
}
