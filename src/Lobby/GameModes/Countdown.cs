using ITimer = Client.Server.ITimer;

namespace Lobby.GameModes;

/// <summary>Tells how long it is until a moment.</summary>
internal sealed class Countdown(Func<DateTime, ITimer> getTimer, ILocalizer localizer) : IDisposable
{
    private ITimer? _timer;
    private IDisposable? _subscription;

    public void Start((DateTime Time, bool IsSet) until, Action<string> show)
    {
        Dispose();
        if (!until.IsSet)
            return;
        _timer = getTimer(until.Time);
        _subscription = _timer.When(timer => timer.TimeLeftInSeconds).StartWith(_timer.TimeLeftInSeconds)
            .Subscribe(seconds => show(Format(seconds, localizer)));
    }

    public void Dispose()
    {
        _subscription?.Dispose();
        _timer?.Dispose();
    }

    /// <summary>Days are rounded up to the next hour.</summary>
    public static string Format(int seconds, ILocalizer localizer)
    {
        var time = TimeSpan.FromSeconds(seconds);
        return time.Days > 0
            ? string.Format(System.Globalization.CultureInfo.InvariantCulture, localizer.Localize("TIMER_DAYS_AND_HOURS"), time.Days, time.Hours + 1)
            : time.ToString("hh\\:mm\\:ss", System.Globalization.CultureInfo.InvariantCulture);
    }
}
