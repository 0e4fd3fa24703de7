/*
 * Tints the edges of the screen according to the current player's damage, health and death. The
 * model turns the player mirror into a health share and two event streams, and the view-model
 * turns those into timed effects, kept in a map with at most one entry per type. A single
 * coroutine, Process, counts the effects down and writes the alpha of the one that takes
 * precedence. It ends when the map is empty, and StartProcessing launches it again on a later
 * change.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;

namespace Client.Hud.Overlays;

public sealed partial class MainHUDVignetteModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : ModelBase<MainHUDVignetteModel>(log)
{
    private ISubject<bool>? _onPlayerTakeDamage;
    private ISubject<bool>? _onPlayerDie;

    /// <summary>The share of health, from 0 to 1.</summary>
    [Observable] public partial float PlayerHealthAmount { get; private set; }

    public IObservable<bool> OnPlayerTakeDamage => _onPlayerTakeDamage!;

    /// <summary>Sends true when the player dies, and false when they respawn.</summary>
    public IObservable<bool> OnPlayerDie => _onPlayerDie!;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _onPlayerTakeDamage = RxExtensions.CreateSubject<bool>();
        _onPlayerDie = RxExtensions.CreateSubject<bool>();
        var player = rxZaridoroFacade.GetCurrentPlayer()!;
        // The divisor is at least 1, so a maximum of 0 doesn't cause a division by zero. Health 30
        // of 120 gives 0.25.
        CompositeDisposable.Follow(
            player, player => player.Health, player => player.MaxHealth, (health, max) => PlayerHealthAmount = health / Math.Max(1f, max));
        player.OnDamageReceived.Subscribe(value => _onPlayerTakeDamage?.OnNext(value)).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(player, player => player.IsDead, isDead => _onPlayerDie?.OnNext(isDead));
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        _onPlayerTakeDamage?.Dispose();
        _onPlayerDie?.Dispose();
        (_onPlayerTakeDamage, _onPlayerDie) = (null, null);
    }
}

/// <summary>The effects of the vignette. Death hides a hit, and a hit hides critical health.</summary>
public enum MainHUDVignetteEffectType
{
    /// <summary>
    /// Not started as an effect here. The numbers don't set the precedence; the order of the checks
    /// in Process does.
    /// </summary>
    None = 0,
    TakeHit = 1,
    CriticalHealth = 2,
    Death = 3,
}

/// <summary>
/// Counts from the duration down to 0, so Alpha falls from 1 to 0. The duration has to be above 0,
/// as Alpha divides by it.
/// </summary>
public sealed class MainHUDVignetteEffect(float duration)
{
    public float CurrentTime { get; set; } = duration;

    public float CurrentDuration { get; } = duration;

    public float Alpha => CurrentTime / CurrentDuration;

    public bool IsDone => CurrentTime <= 0f;
}

/// <summary>Red edges of the screen: a flash for a hit, a pulse at low health, and a slow fade after death.</summary>
public sealed partial class MainHUDVignetteViewModel : ViewModelBase<MainHUDVignetteModel, MainHUDVignetteViewModel>
{
    private const float CriticalHealthAmount = 0.25f;
    private const float TakeHitAlpha = 0.3f;
    private const float CriticalHealthAlpha = 0.3f;
    private const float DeathAlpha = 1f;
    private const float TakeHitDuration = 0.5f;
    private const float CriticalHealthDuration = 1.5f;
    private const float DeathDuration = 3f;

    private static readonly Color CriticalVignetteColor = new(1f, 0f, 0f, 0.4f);

    private readonly Dictionary<MainHUDVignetteEffectType, MainHUDVignetteEffect> _effects = [];
    private readonly ICoroutineManager _coroutineManager;
    private readonly ulong _coroutineTag;
    private bool _isProcessing;

    public MainHUDVignetteViewModel(ICoroutineManager coroutineManager, MainHUDVignetteModel model, ILogger log)
        : base(model, log) => (_coroutineManager, _coroutineTag) = (coroutineManager, coroutineManager.NewCoroutineTag());

    [Observable] public partial Color VignetteColor { get; private set; }

    [Observable] public partial float VignetteAlpha { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        VignetteColor = CriticalVignetteColor;
        Model.CompositeDisposable.Follow(Model, model => model.PlayerHealthAmount, UpdateHealth);
        Model.OnPlayerTakeDamage.Subscribe(_ => Start(MainHUDVignetteEffectType.TakeHit, TakeHitDuration)).AddTo(Model.CompositeDisposable);
        Model.OnPlayerDie.Subscribe(UpdateDeath).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        _effects.Clear();
    }

    private void UpdateHealth(float amount)
    {
        // Exactly 0.25 isn't critical, while 24 of 100 is. A further change below the limit
        // restarts the pulse at its full strength.
        if (amount < CriticalHealthAmount)
        {
            Start(MainHUDVignetteEffectType.CriticalHealth, CriticalHealthDuration);
            return;
        }
        _effects.Remove(MainHUDVignetteEffectType.CriticalHealth);
        StartProcessing();
    }

    private void UpdateDeath(bool isDead)
    {
        _effects.Clear();
        if (isDead)
            Start(MainHUDVignetteEffectType.Death, DeathDuration);
        else
            StartProcessing();
    }

    private void Start(MainHUDVignetteEffectType type, float duration)
    {
        // Replaces a running effect of the same type, so repeated hits restart the flash and don't
        // add up.
        _effects[type] = new MainHUDVignetteEffect(duration);
        StartProcessing();
    }

    private void StartProcessing()
    {
        if (_isProcessing)
            return;
        // Set before the coroutine starts. If its first step ran at once with an empty map, it
        // would reset the flag, and setting it afterwards would block later starts.
        _isProcessing = true;
        _coroutineManager.RunCoroutine(Process(), _coroutineTag);
    }

    private IEnumerator<YieldData> Process()
    {
        while (_effects.Count > 0)
        {
            // Hidden effects run down too. The subtraction is capped at the time left, so 0.02 s
            // left in a frame of 0.05 s ends at exactly 0.
            foreach (var effect in _effects.Values)
                effect.CurrentTime -= Math.Min(Time.DeltaTime, effect.CurrentTime);
            if (_effects.TryGetValue(MainHUDVignetteEffectType.Death, out var death))
            {
                VignetteAlpha = SmoothStep(death.Alpha) * DeathAlpha;
                if (death.IsDone)
                    _effects.Remove(MainHUDVignetteEffectType.Death);
            }
            else if (_effects.TryGetValue(MainHUDVignetteEffectType.TakeHit, out var hit))
            {
                VignetteAlpha = SmoothStep(hit.Alpha) * TakeHitAlpha;
                if (hit.IsDone)
                    _effects.Remove(MainHUDVignetteEffectType.TakeHit);
            }
            else if (_effects.TryGetValue(MainHUDVignetteEffectType.CriticalHealth, out var critical))
            {
                VignetteAlpha = SmoothStep(critical.Alpha) * CriticalHealthAlpha;
                // This effect restarts instead of being removed, so the pulse repeats until
                // UpdateHealth, UpdateDeath or OnDispose takes it out of the map.
                if (critical.IsDone)
                    critical.CurrentTime = critical.CurrentDuration;
            }
            // Without this pause a fade would run down inside one frame, and at critical health
            // the loop wouldn't end.
            yield return 0f;
        }
        VignetteAlpha = 0f;
        _isProcessing = false;
    }

    private static float SmoothStep(float value)
    {
        // An input of 0.5 gives 0.5, and 0.25 gives 0.0625 times 2.5, about 0.16, so a fade starts
        // and ends gently.
        value = Math.Clamp(value, 0f, 1f);
        return value * value * (3f - 2f * value);
    }
}
