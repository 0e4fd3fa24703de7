using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Hosting;

/// <summary>Redirects the messages of Raylib from the console to the log.</summary>
internal static unsafe class NativeLog
{
    private static int _isTaken;

    public static void TakeOver()
    {
        if (Interlocked.Exchange(ref _isTaken, 1) == 1)
            return;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Write);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Write(int level, sbyte* format, sbyte* arguments)
    {
        var message = Logging.GetLogMessage((nint)format, (nint)arguments);
        // Warnings are only logged as information: the code that has called Raylib reports what they mean for the game.
        if (level >= (int)TraceLogLevel.Error)
            EngineLog.Error(typeof(Raylib), message);
        else
            EngineLog.Info(typeof(Raylib), message);
    }
}
