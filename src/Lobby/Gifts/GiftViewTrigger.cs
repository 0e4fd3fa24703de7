using Core.Coroutines;
using Lobby.App;

namespace Lobby.Gifts;

/// <summary>Something that the server gives when it is asked, and that is shown then.</summary>
/// <typeparam name="T">The class itself.</typeparam>
/// <typeparam name="TGift">What was given.</typeparam>
public abstract class GiftViewTrigger<T, TGift>(IRoomController roomController, IUIManager uiManager, ILogger log) : ViewTriggerBase<T>(uiManager, log), IQuietViewTrigger
    where T : class, IReactiveObject<T>
    where TGift : class
{
    private IBonusGiftContext? _bonusGiftContext;
    private TGift? _gift;
    private bool _isAsked;

    /// <summary>Nothing was given.</summary>
    public bool IsQuiet => _isAsked && _gift is null;

    /// <summary>What is written into the log when nothing came.</summary>
    protected abstract string Name { get; }

    public override IEnumerator<YieldData> PrepareAsync()
    {
        _isAsked = true;
        if (_bonusGiftContext is null)
            yield break;
        var isPending = true;
        Claim(_bonusGiftContext).Subscribe(
            answer =>
            {
                _gift = answer.Status == StatusCode.Ok ? answer.Gift : null;
                isPending = false;
            },
            error =>
            {
                Log.Error($"Error occured while claiming {Name} reward", error);
                isPending = false;
            }).AddTo(CompositeDisposable!);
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
