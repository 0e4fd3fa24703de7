/*
 * Runs the two phases that presents share: PrepareAsync claims, ShowViewAsync displays. The
 * claimed gift is kept in a field between them, so PrepareAsync has to finish first. Derived
 * classes supply the request, the screen and the condition for showing it.
 */
using Core.Coroutines;
using Lobby.App;

namespace Lobby.Gifts;

/// <summary>Claims a present from the server, and shows it.</summary>
/// <typeparam name="T">The derived class.</typeparam>
/// <typeparam name="TGift">The type of the present.</typeparam>
public abstract class GiftViewTrigger<T, TGift>(IRoomController roomController, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<T>(uiManager, log), IQuietViewTrigger
    where T : class, IReactiveObject<T>
    where TGift : class
{
    private IBonusGiftContext? _bonusGiftContext;
    private TGift? _gift;
    private bool _wasRequested;

    /// <summary>Whether the server has granted nothing.</summary>
    public bool IsQuiet => _wasRequested && _gift is null;

    /// <summary>The name of the present in log messages.</summary>
    protected abstract string Name { get; }

    public override IEnumerator<YieldData> PrepareAsync()
    {
        // Set before the claim, so IsQuiet is true from here until a gift arrives, and stays true
        // if the room offers no context.
        _wasRequested = true;
        if (_bonusGiftContext is null)
            yield break;
        var isPending = true;
        Claim(_bonusGiftContext).Subscribe(
            answer =>
            {
                // A refusal is a normal answer with another status, and leaves no gift.
                _gift = answer.Status == StatusCode.Ok ? answer.Gift : null;
                isPending = false;
            },
            error =>
            {
                Log.Error($"Error occured while claiming {Name} reward", error);
                // A lost request must end the wait as well, or the loop below would never finish.
                isPending = false;
            }).AddTo(CompositeDisposable!);
        // Yields until one of the callbacks has cleared the flag.
        while (isPending)
            yield return 0f;
    }

    public override IEnumerator<YieldData> ShowViewAsync()
    {
        if (_gift is null)
        {
            Log.Warn($"Failed to claim {Name} reward");
            yield break;
        }
        yield return YieldData.Join(Show(_gift));
    }

    protected override void OnInitialize() => _bonusGiftContext = roomController.Room?.RequestContext<IBonusGiftContext>();

    protected abstract IObservable<(StatusCode Status, TGift Gift)> Claim(IBonusGiftContext gifts);

    protected abstract IEnumerator<YieldData> Show(TGift gift);
}
