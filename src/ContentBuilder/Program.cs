using System.Diagnostics;
using ContentBuilder;
using ContentBuilder.Assets;
using ContentBuilder.Sounds;
using Engine.Views;

const string Missing = "--missing";
const string Usage =
    $"""
    Usage: kroble-content [CONTENT [OUTPUT]] [{Missing}]   checks everything, writes what the game loads, lists what nobody has drawn, translated or given a sound
           kroble-content fields [TABLE]                  what can be written in a table, and what it means
           kroble-content sounds FOLDER [NAME]            writes sounds as files to listen to
           kroble-content packs OUTPUT FOLDER             puts pictures and sounds into packs, to give the game away
    """;

if (args.Any(static argument => argument is "--help" or "-h"))
{
    Console.WriteLine(Usage);
    return 0;
}

var isMissingAsked = args.Contains(Missing);
string[] folders = [.. args.Where(static argument => argument != Missing)];
try
{
    if (args is ["packs", var folderOfBundles, var folderOfPacks])
    {
        Console.WriteLine($"{PackWriter.Write(Path.Combine(folderOfBundles, AssetCompiler.Folder), folderOfPacks)} packs");
        return 0;
    }
    if (args is ["sounds", var folderOfSounds, ..])
    {
        foreach (var line in Audition.Write(ContentCompiler.FindFolder(Environment.CurrentDirectory), folderOfSounds, args.ElementAtOrDefault(2) ?? ""))
            Console.WriteLine(line);
        return 0;
    }
    // A misspelt option would become a folder.
    if (folders.Length > 2 || Array.Exists(folders, static folder => folder.StartsWith("--", StringComparison.Ordinal)))
    {
        Console.Error.WriteLine(Usage);
        return 2;
    }
    if (folders is ["fields", .. var names])
    {
        foreach (var line in FieldHelp.Describe(names.FirstOrDefault() ?? ""))
            Console.WriteLine(line);
        return 0;
    }
    var folder = folders.Length > 0 ? folders[0] : ContentCompiler.FindFolder(Environment.CurrentDirectory);
    var output = folders.Length > 1 ? folders[1] : null;
    var clock = Stopwatch.StartNew();
    var content = output is null ? ContentCompiler.Compile(folder) : ContentCompiler.CompileTo(folder, output);
    // Drawings and sounds show their mistakes when they are made. What was made once is made quickly, so a mere look has a place for it as well.
    var made = output ?? Path.Combine(Path.GetTempPath(), $"kroble-content-{Environment.UserName}");
    using (await CompilerTurn.TakeAsync(made))
    {
        var report = AssetCompiler.CompileTo(folder, Path.Combine(made, AssetCompiler.Folder), content.Definitions);
        string[] missing = [.. report.Missing, .. SilentSounds.Find(folder, content.Definitions)];
        if (isMissingAsked)
        {
            foreach (var id in missing.Concat(ContentCompiler.FindMissingTexts(folder)))
                Console.WriteLine(id);
            return 0;
        }
        Console.WriteLine($"{report.NewBundles.Count} bundles are new, {missing.Length} assets missing ({Missing} lists them)");
    }
    foreach (var language in ContentCompiler.FindMissingTexts(folder).GroupBy(static text => text.Split(':')[0]))
        Console.WriteLine($"{language.Key} lacks {language.Count()} texts ({Missing} lists them)");
    foreach (var reminder in ContentCalendar.GetReminders(content.Definitions, DateTime.UtcNow))
        Console.WriteLine(reminder);
    Console.WriteLine(
        $"{content.Definitions.CharacterDefs.Length} characters, {content.Host.Modes.Count} modes, {content.Definitions.Hash}, {clock.Elapsed.TotalSeconds:0.0} s");
    // The game goes on without them, so that nothing above has asked.
    var brokenViews = new List<string>();
    var views = ViewLibrary.Load(Path.Combine(folder, "views"), error => brokenViews.Add(error.Message));
    // What a broken file holds would be missed in all others.
    if (brokenViews.Count == 0)
        brokenViews.AddRange(views.CheckNames().Select(static error => error.Message));
    brokenViews.ForEach(static view => Console.Error.WriteLine($"views/{view}"));
    return brokenViews.Count > 0 ? 1 : 0;
}
catch (Exception exception) when (exception is ContentException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}
