/*
 * Turns the state of a weapon into parameter values of a single sound event. The constructor
 * prepares one event per audible state, all with the same source id, and publishes the one for
 * None. Update has to be called regularly: it plays the state queued by the previous call, then
 * reads the weapon and queues its state if that has changed. Play and Fire decide by the sound
 * type and the loop flag whether a state is published at all. Dispose publishes the stop event for
 * the same source.
 */
using Engine;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;
using Screens.Events;

namespace KrobleView.MatchView.Sounds;

/// <summary>How the sounds of consecutive shots are played.</summary>
public enum WeaponShootSoundType
{
    /// <summary>
    /// Publishes once for each Fire state that is played and leaves the loop flag unset, so Aim and
    /// Reload can follow.
    /// </summary>
    Default = 0,

    /// <summary>One continuous sound while the weapon shoots.</summary>
    Loop = 1,

    Burst = 2,
}

/// <summary>Plays the sounds of a weapon: one continuous sound event with the weapon's state as its parameter.</summary>
public sealed class WeaponSoundController : IDisposable
{
    private const string WeaponStateParamName = "WeaponState";

    private readonly BaseWeaponSyncModel _weapon;
    private readonly InputDTO? _input;
    private readonly GameViewEventWeaponAttackLoop _weaponFire;
    private readonly GameViewEventWeaponAttackLoop _weaponAim;
    private readonly GameViewEventWeaponAttackLoop _weaponReload;
    private readonly GameViewEventWeaponAttackLoop _weaponIdle;
    private readonly GameViewEventWeaponAttackLoop _weaponNone;
    private readonly GameViewEventWeaponAttackLoop _weaponStop;
    private readonly WeaponShootSoundType _weaponShootSoundType;
    private readonly Queue<WeaponSoundState> _weaponStateQueue = new();
    /// <summary>
    /// The last state seen, not the last one played. It starts as Idle, so a weapon that begins
    /// idle queues nothing.
    /// </summary>
    private WeaponSoundState _lastQueuedWeaponSoundState = WeaponSoundState.Idle;
    /// <summary>
    /// Set by the first shot of a Loop weapon and cleared only when Idle is played.
    /// </summary>
    private bool _isWeaponLoopActive;

    public WeaponSoundController(BaseWeaponSyncModel weapon, Transform playerTransform, InputDTO? input)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        (_weapon, _input) = (weapon, input);
        // The shared id ties the events to one source, which lets _weaponStop end whatever the
        // others have started.
        var sourceId = Guid.NewGuid();
        var postfix = $"{weapon.WeaponDef.SoundPostfixForClient}/State";
        // The number comes from the skin definition. A value without a member in the enum matches
        // no case in Fire, so shots are silent.
        _weaponShootSoundType = (WeaponShootSoundType)weapon.WeaponSkinDef.SoundType;
        _weaponStop = new GameViewEventWeaponAttackLoop(sourceId);
        _weaponFire = Make(WeaponSoundState.Fire);
        _weaponAim = Make(WeaponSoundState.Aim);
        _weaponReload = Make(WeaponSoundState.Reload);
        _weaponIdle = Make(WeaponSoundState.Idle);
        _weaponNone = Make(WeaponSoundState.None);
        _weaponNone.Publish();

        GameViewEventWeaponAttackLoop Make(WeaponSoundState state) => new(
            postfix, playerTransform, sourceId, IsStart: true, IsKeyOff: true, new Dictionary<string, float> { [WeaponStateParamName] = (float)state });
    }

    /// <summary>
    /// The numbers are sent to the sound event as its parameter, for example 2 for Reload, so they
    /// must not be renumbered on this side alone. FirePrepare and BetweenFires have no event and
    /// are never sent.
    /// </summary>
    private enum WeaponSoundState
    {
        None = 0,
        Idle = 1,
        Aim = 2,
        Reload = 3,
        Fire = 4,
        FirePrepare = 5,
        BetweenFires = 6,
    }

    /// <summary>Called once per frame. Publishes at most one state per frame, so that none is skipped.</summary>
    public void Update()
    {
        // Dequeues before reading the weapon, so a state is played one call after it was seen. If
        // Shoot is seen in call 1 and AfterShootDelay in call 2, call 2 plays Fire and call 3
        // plays Reload.
        if (_weaponStateQueue.TryDequeue(out var next))
            Play(next);
        var state = GetWeaponState();
        // A state that lasts for many frames is queued once. Two shots sound twice only if Update
        // sees another state between them, such as BurstDelay.
        if (state == _lastQueuedWeaponSoundState)
            return;
        _lastQueuedWeaponSoundState = state;
        if (state != WeaponSoundState.None)
            _weaponStateQueue.Enqueue(state);
    }

    public void Dispose() => _weaponStop.Publish();

    /// <summary>
    /// An idle weapon counts as aiming while the player holds the stick. Without input, it is just
    /// Idle.
    /// </summary>
    private WeaponSoundState GetWeaponState() => _weapon.CurrentServerState switch
    {
        WeaponServerStates.Idle => _input?.AttackAxisState.IsAiming() is true ? WeaponSoundState.Aim : WeaponSoundState.Idle,
        WeaponServerStates.BeforeAutoShootDelay => WeaponSoundState.Aim,
        WeaponServerStates.BeforeShootDelay => WeaponSoundState.FirePrepare,
        WeaponServerStates.Shoot => WeaponSoundState.Fire,
        WeaponServerStates.BurstDelay => WeaponSoundState.BetweenFires,
        WeaponServerStates.AfterShootDelay => WeaponSoundState.Reload,
        _ => WeaponSoundState.Idle,
    };

    /// <summary>
    /// While a loop is active, Aim and Reload are dropped so that they don't interrupt it, and Idle
    /// ends it. Without a loop, Idle publishes nothing. FirePrepare and BetweenFires match no case
    /// and leave the sound as it is.
    /// </summary>
    private void Play(WeaponSoundState state)
    {
        switch (state)
        {
            case WeaponSoundState.Idle when _isWeaponLoopActive:
                _isWeaponLoopActive = false;
                _weaponIdle.Publish();
                break;
            case WeaponSoundState.Aim when !_isWeaponLoopActive:
                _weaponAim.Publish();
                break;
            case WeaponSoundState.Reload when !_isWeaponLoopActive:
                _weaponReload.Publish();
                break;
            case WeaponSoundState.Fire:
                Fire();
                break;
        }
    }

    private void Fire()
    {
        switch (_weaponShootSoundType)
        {
            case WeaponShootSoundType.Default:
                _weaponFire.Publish();
                break;
            // Further shots match no case while the loop runs, so it is not started again.
            case WeaponShootSoundType.Loop when !_isWeaponLoopActive:
                _isWeaponLoopActive = true;
                _weaponFire.Publish();
                break;
            case WeaponShootSoundType.Burst:
                // Restart the sound for each shot.
                _weaponNone.Publish();
                _weaponFire.Publish();
                break;
        }
    }
}
