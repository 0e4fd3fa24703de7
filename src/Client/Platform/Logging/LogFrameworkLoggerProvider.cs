using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Client.Platform.Logging;

/// <summary>Creates an NLog logger per class. The NLog configuration decides where entries are written.</summary>
public sealed class LogFrameworkLoggerProvider : ILoggerProvider
{
    public ILogger GetLogger(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        var name = type.Namespace is { } typeNamespace ? $"{typeNamespace.Replace('.', '_')}_{type.Name}" : type.Name;
        return NLog.LogManager.LogFactory.GetLogger<LogFrameworkLoggerWrapper>(name);
    }
}
