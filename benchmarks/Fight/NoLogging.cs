/*
 * Hands out the logger that discards everything, so that logging does not distort the
 * measurements.
 */
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Benchmarks.Fight;

internal sealed class NoLogging : ILoggerProvider
{
    public ILogger GetLogger(Type type) => NullLogger.Instance;
}
