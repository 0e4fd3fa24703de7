using System.Reflection;
using System.Text;
using Core.Reflection;
using NLog;
using NLog.Config;
using NLog.LayoutRenderers;

namespace Client.Platform.Logging;

/// <summary>Renders the method that has logged the entry, such as "Client.App.AppController.Launch()".</summary>
[LayoutRenderer("formatedcallsite")]
public sealed class FormattedCallSiteLayoutRenderer : LayoutRenderer, IUsesStackTrace
{
    public bool ClassName { get; set; } = true;

    public bool MethodName { get; set; } = true;

    /// <summary>Whether to show a lambda as the method that contains it.</summary>
    public bool CleanNamesOfAnonymousDelegates { get; set; }

    public int SkipFrames { get; set; }

    /// <summary>Whether to add the file name and the line number.</summary>
    public bool FileName { get; set; }

    public bool IncludeSourcePath { get; set; } = true;

    StackTraceUsage IUsesStackTrace.StackTraceUsage =>
        StackTraceUsage.WithStackTrace | (FileName ? StackTraceUsage.WithFileNameAndLineNumber : StackTraceUsage.None);

    protected override void Append(StringBuilder builder, LogEventInfo logEvent)
    {
        if (logEvent.StackTrace is not { } trace)
            return;
        var toSkip = SkipFrames;
        for (var i = 0; i < trace.FrameCount; i++)
        {
            var frame = trace.GetFrame(i);
            if (!StackFrameParse.TryParse(frame, out var site, out var isFiltered) || isFiltered || toSkip-- > 0)
                continue;
            if (ClassName)
                builder.Append(site.Class.TypeName());
            if (MethodName)
                builder.Append(ClassName ? "." : "").Append(GetName(site.Method));
            if (FileName && frame!.GetFileName() is { } file)
                builder.Append('(').Append(IncludeSourcePath ? file : Path.GetFileName(file)).Append(':').Append(frame.GetFileLineNumber()).Append(')');
            return;
        }
    }

    private string GetName(MethodBase method)
    {
        if (CleanNamesOfAnonymousDelegates && method.Name.StartsWith('<') && method.Name.Contains("__", StringComparison.Ordinal)
            && method.Name.IndexOf('>') is > 0 and var end)
        {
            return method.Name[1..end];
        }
        return method is MethodInfo ordinary ? ordinary.GetSignature(isCall: true) : method.Name;
    }
}

/// <summary>Renders the id of the device that has logged the entry.</summary>
[LayoutRenderer("deviceid")]
public sealed class DeviceIdLayoutRenderer : LayoutRenderer
{
    /// <summary>Empty until the client has determined its identity.</summary>
    public static string DeviceId { get; set; } = "";

    protected override void Append(StringBuilder builder, LogEventInfo logEvent) => builder.Append(DeviceId);
}
