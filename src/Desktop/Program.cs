/*
 * Runs the program from the command line to its exit code. After the logging and the view types
 * are set up, the parsed options decide between ResourceAnalysis.Run, for --analyze, and
 * WholeGame.Play; both return only when they are done. The exit code is 0 after a normal end, 2
 * for a wrong argument and 1 for the listed failures, whose message is printed without a stack
 * trace.
 */
using Client.App;
using Client.Platform;
using Client.Platform.Logging;
using ContentBuilder;
using Core.Logging;
using Core.Rx;
using Desktop;
using Engine.Hosting;
using Engine.Storage;
using Engine.Views;
using Game.Common.Helpers;
using Lobby.App;

// Found at any position, even where another option expects its value.
if (args.Any(static argument => argument is "--help" or "-h"))
{
    Console.WriteLine(Options.Usage);
    return 0;
}
// Must be called before there are many threads.
FreedMemory.Share();
try
{
    // Disposed on leaving the try block, so before UserFolder.Clear runs below.
    using var logging = new LogConfiguration();
    LogManager.Initialize(new LogFrameworkLoggerProvider());
    if (UserFolder.IsTemporary)
        LogManager.GetLogger(typeof(WholeGame)).Warn("The user's data folder is not writable: progress will be lost when the game ends");
    AppDomainExceptionHandler.Initialize(firstChanceHandle: false);
    var rxFacade = new RxFacade();
    RxExtensions.Initialize(rxFacade);
    ViewTypes.Add(typeof(GameClient).Assembly);
    ViewTypes.Add(typeof(MetaRoom).Assembly);
    var options = Options.Parse(args);
    if (options.Analyze is { } server)
        ResourceAnalysis.Run(server, options.Content, rxFacade);
    else
        WholeGame.Play(options, rxFacade, logging);
    return 0;
}
catch (ArgumentException exception)
{
    Console.Error.WriteLine($"{exception.Message}. See --help for all options.");
    return 2;
}
catch (Exception exception) when (exception is ContentException or InvalidOperationException or IOException or UnauthorizedAccessException or ViewException)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}
finally
{
    UserFolder.Clear();
}
