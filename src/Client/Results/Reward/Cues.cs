using Game.Client.Vellum.GameViewEvents.MatchResult;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>Publishes the sounds of the counting animation, except while the player skips it: they would all play at once.</summary>
internal static class Cues
{
    private static bool _isSkipping;

    public static TweenChainBuilder Cue(this TweenChainBuilder builder, string name) => builder.Cue(new GameViewEventMatchResult(name));

    public static TweenChainBuilder Cue(this TweenChainBuilder builder, IGameEvent cue) => builder.TweenAction(() =>
    {
        if (!_isSkipping)
            cue.Publish();
    });

    public static void SkipSilently(this ITween tween)
    {
        var before = _isSkipping;
        _isSkipping = true;
        try
        {
            tween.Skip();
        }
        finally
        {
            _isSkipping = before;
        }
    }
}
