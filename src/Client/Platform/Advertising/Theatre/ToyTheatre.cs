using Core.Client.UI;
using Core.Coroutines;

namespace Client.Platform;

/// <summary>
/// For machines without a service of videos: toys play for a few seconds, and whoever stays until the curtain falls is paid. Nobody outside
/// hears of it.
/// </summary>
public sealed class ToyTheatre(Lazy<IUIManager> uiManager, ICoroutineManager coroutineManager) : IRewardedVideoService
{
    /// <summary>The screen couldn't be opened.</summary>
    public const int NoStage = 1;

    // The toys have to get ready.
    private const float LoadTime = 0.5f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    public event Action? Closed;

    public event Action? Rewarded;

    public event Action<int>? Failed;

    public bool IsInitialized => true;

    public bool IsAvailable { get; private set; }

    public void Initialize(string apiKey) => IsAvailable = false;

    /// <summary>It pays whoever sits before it.</summary>
    public void SetUserId(string userId)
    {
    }

    public void Load()
    {
        IsAvailable = false;
        coroutineManager.ExecuteWithDelay(() => IsAvailable = true, LoadTime, _coroutineTag);
    }

    public void Show(string placementName, IReadOnlyDictionary<string, string> serverArgs)
    {
        IsAvailable = false;
        if (uiManager.Value.ShowView<ToyTheatreViewModel, ToyTheatreModel>() is not { } play)
        {
            Failed?.Invoke(NoStage);
            return;
        }
        play.Closing += End;

        void End()
        {
            play.Closing -= End;
            if (play.IsOver)
                Rewarded?.Invoke();
            Closed?.Invoke();
        }
    }

    /// <summary>The play goes on in a minimized window, as everything does.</summary>
    public void OnApplicationPause(bool isPaused)
    {
    }
}
