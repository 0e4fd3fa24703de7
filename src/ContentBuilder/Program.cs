using ContentBuilder;

if (args.Length > 2)
{
    Console.Error.WriteLine("Usage: kroble-content [CONTENT] [OUTPUT]");
    return 2;
}
try
{
    var folder = args.Length > 0 ? args[0] : ContentCompiler.FindFolder(Environment.CurrentDirectory);
    var content = args.Length > 1 ? ContentCompiler.CompileTo(folder, args[1]) : ContentCompiler.Compile(folder);
    Console.WriteLine($"{content.Definitions.CharacterDefs.Length} characters, {content.Host.Modes.Count} modes, {content.Definitions.Hash}");
    return 0;
}
catch (Exception exception) when (exception is ContentException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}
