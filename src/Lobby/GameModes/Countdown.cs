/*
 * Feeds a callback with the formatted seconds left on a timer; a new Start replaces the running
 * countdown, and Dispose ends it.
 */
using Screens.Formatting;
using ITimer = Client.Server.ITimer;

namespace Lobby.GameModes;

/// <summary>Shows the time left until a moment.</summary>
internal sealed class Countdown(Func<DateTime, ITimer> getTimer, ILocalizer localizer) : IDisposable
{
    private ITimer? _timer;
    private IDisposable? _subscription;

    public void Start((DateTime Time, bool IsSet) until, Action<string> show)
    {
        Dispose();
        // With an unset time the old countdown still ends, but show is not called.
        if (!until.IsSet)
            return;
        _timer = getTimer(until.Time);
        // StartWith shows the current value at once, without waiting for the next change.
        _subscription = _timer.When(timer => timer.TimeLeftInSeconds).StartWith(_timer.TimeLeftInSeconds)
            .Subscribe(seconds => show(seconds.SecondsToUIFormat(localizer)));
    }

    public void Dispose()
    {
        _subscription?.Dispose();
        _timer?.Dispose();
    }
}
