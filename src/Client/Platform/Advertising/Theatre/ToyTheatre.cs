using Core.Client.UI;
using Core.Coroutines;

namespace Client.Platform;

/// <summary>
/// Replaces video advertising on desktops: a puppet show of a few seconds. Players who watch it to the end are rewarded. Nothing is sent to external
/// services.
/// </summary>
public sealed class ToyTheatre(Lazy<IUIManager> uiManager, ICoroutineManager coroutineManager) : IRewardedVideoService
{
    /// <summary>The error code for a screen that can't be opened.</summary>
    public const int NoStage = 1;

    // In seconds, as if the puppets had to get ready.
    private const float LoadTime = 0.5f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    public event Action? Closed;

    public event Action? Rewarded;

    public event Action<int>? Failed;

    public bool IsInitialized => true;

    public bool IsAvailable { get; private set; }

    public void Initialize(string apiKey) => IsAvailable = false;

    /// <summary>Does nothing: the reward goes to the player who watches.</summary>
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

    /// <summary>Does nothing: the play continues while the window is minimized.</summary>
    public void OnApplicationPause(bool isPaused)
    {
    }
}
