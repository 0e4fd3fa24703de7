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
        ProfileOptimization.SetProfileRoot(Directory.CreateDirectory(Path.Combine(UserFolder.Path, Folder)).FullName);
        ProfileOptimization.StartProfile(part);
    }
}
