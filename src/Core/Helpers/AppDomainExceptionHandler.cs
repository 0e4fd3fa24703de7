using System.Runtime.ExceptionServices;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Game.Common.Helpers;

/// <summary>Logs unhandled exceptions and the exit of the process.</summary>
public static class AppDomainExceptionHandler
{
    private static readonly ILogger Log = LogManager.GetLogger(typeof(AppDomainExceptionHandler));

    [ThreadStatic]
    private static bool _isLogging;

    /// <param name="firstChanceHandle">Whether to log every exception that is thrown, even if it is handled.</param>
    public static void Initialize(bool firstChanceHandle)
    {
        AppDomain.CurrentDomain.UnhandledException += CurrentDomain_UnhandledException;
        AppDomain.CurrentDomain.ProcessExit += CurrentDomainOnProcessExit;
        if (firstChanceHandle)
            AppDomain.CurrentDomain.FirstChanceException += CurrentDomainOnFirstChanceException;
    }

    private static void CurrentDomain_UnhandledException(object? sender, UnhandledExceptionEventArgs args)
    {
        var text = $"CurrentDomain_UnhandledException IsTerminating: {args.IsTerminating}";
        if (args.ExceptionObject is Exception error)
            Log.Error(text, error);
        else
            Log.Error($"{text} {args.ExceptionObject}");
    }

    private static void CurrentDomainOnProcessExit(object? sender, EventArgs args) =>
        Log.Info($"CurrentDomainOnProcessExit. Sender: {sender} EventArgs: {args}");

    private static void CurrentDomainOnFirstChanceException(object? sender, FirstChanceExceptionEventArgs args)
    {
        // Logging may throw and handle exceptions itself, which would cause an endless recursion.
        if (_isLogging)
            return;
        _isLogging = true;
        try
        {
            Log.Error("CurrentDomainOnFirstChanceException " + args.Exception.Message);
        }
        finally
        {
            _isLogging = false;
        }
    }
}
