/*
 * Decouples LogManager from the logging backend that creates the loggers.
 */
using Microsoft.Extensions.Logging;

namespace Core.Logging;

public interface ILoggerProvider
{
    ILogger GetLogger(Type type);
}
