namespace ContentBuilder;

/// <summary>
/// Programs that start at the same time compile into the same folder, one after another. The system lets a turn go with the program that
/// has it, however that ends.
/// </summary>
/// <example><code>
/// using (await CompilerTurn.TakeAsync(folder))
///     ContentCompiler.CompileTo(source, folder);
/// </code></example>
public static class CompilerTurn
{
    private const string LockFile = "compiler.lock";

    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(30);

    public static async Task<IDisposable> TakeAsync(string folder)
    {
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, LockFile);
        while (true)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(path))
            {
                await Task.Delay(Patience);
            }
        }
    }
}
