using Game.Client.Vellum.GameViewEvents.MatchResult;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>Publishes the sounds of the counting animation, except while the player skips it: they would all play at once.</summary>
internal static class TweenSoundExtensions
{
    private static bool _isSkipping;

    public static TweenChainBuilder PlaySound(this TweenChainBuilder builder, string name) => builder.PlaySound(new GameViewEventMatchResult(name));

    public static TweenChainBuilder PlaySound(this TweenChainBuilder builder, IGameEvent soundEvent) => builder.TweenAction(() =>
    {
        if (!_isSkipping)
            soundEvent.Publish();
    });

    public static void SkipSilently(this ITween tween)
    {
        var wasSkipping = _isSkipping;
        _isSkipping = true;
        try
        {
            tween.Skip();
        }
        finally
        {
            _isSkipping = wasSkipping;
        }
    }
}
