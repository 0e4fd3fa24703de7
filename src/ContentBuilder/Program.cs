/*
 * Runs the command line of the content compiler. Help, packs, sounds and fields print their answer
 * and return; other valid arguments start a compile. The definitions are compiled first, because
 * the asset bundles, the silent sounds and the reminders are worked out from them, and the views
 * are checked last. The exit code is 0 for success, 1 for faulty content or files, and 2 for wrong
 * arguments.
 */
using System.Diagnostics;
using ContentBuilder;
using ContentBuilder.Assets;
using ContentBuilder.Sounds;
using Engine.Views;

const string Missing = "--missing";
const string Usage =
    $"""
    Usage: kroble-content [CONTENT [OUTPUT]] [{Missing}]
             checks the content folder and compiles it to OUTPUT, or lists missing drawings, sounds and translations
           kroble-content fields [TABLE]
             describes the fields of a table, or lists all tables
           kroble-content sounds FOLDER [NAME]
             saves the sounds whose names contain NAME as WAV files in FOLDER
           kroble-content packs OUTPUT FOLDER
             packs the pictures and sounds in OUTPUT into FOLDER, for distribution
    """;

// Tested before the commands, so that help is shown wherever the option stands.
if (args.Any(static argument => argument is "--help" or "-h"))
{
    Console.WriteLine(Usage);
    return 0;
}

// The option may stand anywhere: it is taken out here, so that the folders can be found by their
// position.
var isMissingAsked = args.Contains(Missing);
string[] folders = [.. args.Where(static argument => argument != Missing)];
try
{
    if (args is ["packs", var folderOfBundles, var folderOfPacks])
    {
        Console.WriteLine($"{PackWriter.Write(Path.Combine(folderOfBundles, AssetCompiler.Folder), folderOfPacks)} packs");
        return 0;
    }
    // Has to come before the count of folders is checked, since FOLDER and NAME make three
    // arguments with the command.
    if (args is ["sounds", var folderOfSounds, ..])
    {
        foreach (var line in Audition.Write(ContentCompiler.FindFolder(Environment.CurrentDirectory), folderOfSounds, args.ElementAtOrDefault(2) ?? ""))
            Console.WriteLine(line);
        return 0;
    }
    // A misspelled option would be taken for a folder.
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
    // An explicit folder is used as it is; the search from the current directory only happens
    // without one.
    var folder = folders.Length > 0 ? folders[0] : ContentCompiler.FindFolder(Environment.CurrentDirectory);
    var output = folders.Length > 1 ? folders[1] : null;
    var clock = Stopwatch.StartNew();
    var content = output is null ? ContentCompiler.Compile(folder) : ContentCompiler.CompileTo(folder, output);
    // Mistakes in drawings and sounds are only found when they are compiled. Without an output folder, a temporary one caches the results.
    var assetOutput = output ?? Path.Combine(Path.GetTempPath(), $"kroble-content-{Environment.UserName}");
    // Runs without an output folder share one temporary folder per user, so the lock also keeps
    // those apart.
    using (await CompilerLock.TakeAsync(assetOutput))
    {
        var report = AssetCompiler.CompileTo(folder, Path.Combine(assetOutput, AssetCompiler.Folder), content.Definitions);
        string[] missing = [.. report.Missing, .. SilentSounds.Find(folder, content.Definitions)];
        // Prints bare ids and returns before the summary, so the list can be processed by other
        // tools. Missing assets don't change the exit code.
        if (isMissingAsked)
        {
            foreach (var id in missing.Concat(ContentCompiler.FindMissingTexts(folder)))
                Console.WriteLine(id);
            return 0;
        }
        Console.WriteLine($"{report.NewBundles.Count} asset bundles rebuilt, {missing.Length} assets missing ({Missing} lists them)");
    }
    // The part before the first colon is the group, so "xx:title" and "xx:help" count as two texts
    // of xx.
    foreach (var language in ContentCompiler.FindMissingTexts(folder).GroupBy(static text => text.Split(':')[0]))
        Console.WriteLine($"{language.Key}: {language.Count()} texts not translated ({Missing} lists them)");
    foreach (var reminder in ContentCalendar.GetReminders(content.Definitions, DateTime.UtcNow))
        Console.WriteLine(reminder);
    Console.WriteLine(
        $"{content.Definitions.CharacterDefs.Length} characters and {content.Host.Modes.Count} modes checked "
        + $"in {clock.Elapsed.TotalSeconds:0.0} s, hash {content.Definitions.Hash}");
    // The game also starts with broken views, so the compiler hasn't reported them.
    var brokenViews = new List<string>();
    var views = ViewLibrary.Load(Path.Combine(folder, "views"), error => brokenViews.Add(error.Message));
    // Files that can't be read would cause an error wherever their content is used.
    if (brokenViews.Count == 0)
        brokenViews.AddRange(views.CheckNames().Select(static error => error.Message));
    brokenViews.ForEach(static view => Console.Error.WriteLine($"views/{view}"));
    // Broken views only change the exit code; the compiled output stays in place.
    return brokenViews.Count > 0 ? 1 : 0;
}
catch (Exception exception) when (exception is ContentException or IOException or UnauthorizedAccessException)
{
    // Expected failures end as one line. Exceptions of other types aren't caught, and keep their
    // stack trace.
    Console.Error.WriteLine(exception.Message);
    return 1;
}
