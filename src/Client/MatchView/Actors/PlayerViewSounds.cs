/*
 * Turns changes in one player's view and model into published sound events. Initialize has to run
 * before anything else, because the rules, Update and Dispose all use the fields it sets. Rules
 * covers sounds triggered by a change of state, while Update compares positions between frames to
 * drive the footsteps loop. Dispose ends the loops that are still playing.
 */
using System.Numerics;
using Engine;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Game.Common.Definitions.Models;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Screens.Events;

namespace KrobleView.MatchView.Sounds;

/// <summary>Publishes the sounds of a player. Weapon sounds come from the weapon views.</summary>
public sealed partial class PlayerViewSounds : Entity, IListener, IDisposable
{
    // In units per second.
    private const float Standstill = 0.01f;

    // A share of the maximum health.
    private const float CriticalHealth = 0.2f;

    /// <summary>
    /// Start and stop events carry this same id, which ties a stop to the loop it ends.
    /// </summary>
    private readonly Guid _footstepsId = Guid.NewGuid();
    private PlayerView? _playerView;
    private Transform _playerTransform = null!;
    private string _characterName = "";
    private StatusEffectSoundController _statusEffectSoundController = null!;
    private Vector3 _currentPos;
    /// <summary>
    /// Below any real health, so the first value counts as a rise and can't trigger the low-health
    /// sound.
    /// </summary>
    private float _currentHealth = -1f;
    private bool _isFootstepsPlaying;
    private bool _isHealthCritical;
    private bool _wasDeadHeard;

    private Vector3 Position => _playerTransform.Position;

    /// <summary>
    /// The view must already have its model and profile, since the character name is read once
    /// here.
    /// </summary>
    public void Initialize(PlayerView playerView)
    {
        ArgumentNullException.ThrowIfNull(playerView);
        // A second call would replace the status effect controller and lose the ids of the loops
        // it has started.
        if (_playerView is not null)
            throw new InvalidOperationException("PlayerViewSounds is already initialized!");
        (_playerView, _playerTransform) = (playerView, playerView.Transform);
        _characterName = playerView.Model!.Profile!.CharacterDef.Name;
        _statusEffectSoundController = new StatusEffectSoundController(_playerTransform, playerView.IsCurrent);
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        var player = context.For(_playerView);
        player.On(view => view.Model!.Profile!.Input!.PerkAxisState).BindToValue(state =>
        {
            if (state == InputAxisState.ManualShoot)
                new GameViewEventPlayerTaunt(Position).Publish();
        });
        player.On(view => view.Model!.KroblesCollected).Called(_ => new GameViewEventPlayerKrobleCollected(Position).Publish());
        // A disabled view may get no further movement check, so running footsteps are stopped
        // here.
        player.On(view => view.IsEnabled).BindToValue(isEnabled =>
        {
            if (isEnabled)
                new GameViewEventPlayerSpawn(Position).Publish();
            else if (_isFootstepsPlaying)
                SetFootsteps(false);
        });
        player.On(view => view.Died).Called(() => new GameViewEventPlayerDied(Position).Publish());
        player.On(view => view.Model!.ImpactHealthReceived).Called(isNegative =>
        {
            if (isNegative)
                new GameViewEventPlayerDamaged(Position).Publish();
        });
        player.On(view => view.Model!.Health).BindToValue(PlayDamage);
        player.On(view => view.Model!.StatusEffectHolderBase!.StatusEffects).BindCollection(change =>
        {
            if (change is ItemEvent { Key: StatusEffectType type, EventType: ItemEventType.Added })
                _statusEffectSoundController.EnableState(type);
            else if (change is ItemEvent { Key: StatusEffectType ended, EventType: ItemEventType.Removed })
                _statusEffectSoundController.DisableState(ended);
        });
        if (!_playerView!.IsCurrent)
            return;
        // A missing model counts as dead.
        player.On(view => view.Model == null || view.Model.IsDead).BindToValue(isDead =>
        {
            // The first call only sets the flag, so the state found at the start isn't announced
            // as a change.
            if (_wasDeadHeard)
                new GameViewEventCurrentPlayerDeadSnapshot(isDead).Publish();
            _wasDeadHeard = true;
        });
    }

    /// <summary>Starts or stops the footsteps. Called once per frame.</summary>
    public void Update()
    {
        // Moving 0.05 units in 0.02 s gives 2.5 units per second. The lower bound avoids 0 / 0 in
        // a frame without elapsed time, which would give NaN.
        var speed = Vector3.Distance(_currentPos, Position) / Math.Max(Time.DeltaTime, float.Epsilon);
        _currentPos = Position;
        // Compares "is moving" with "is playing", so an event goes out only when the two differ,
        // not in every frame.
        if (speed > Standstill != _isFootstepsPlaying)
            SetFootsteps(!_isFootstepsPlaying);
    }

    public void Dispose()
    {
        _statusEffectSoundController.Dispose();
        if (_isFootstepsPlaying)
            SetFootsteps(false);
        new GameViewEventCurrentPlayerDeadSnapshot(false).Publish();
    }

    /// <summary>Plays the low-health sound once, and again only after the health has risen.</summary>
    private void PlayDamage(int newHealth)
    {
        if (_playerView?.Model is not { } player)
            return;
        // With a maximum of 100, a drop from 25 to 19 plays the sound and a further drop to 10 is
        // silent. A rise to 12 rearms it, so a drop to 11 plays it again.
        var hasRisen = newHealth > _currentHealth;
        _currentHealth = newHealth;
        if (hasRisen)
        {
            _isHealthCritical = false;
        }
        else if (!_isHealthCritical && newHealth < CriticalHealth * player.MaxHealth)
        {
            _isHealthCritical = true;
            new GameViewEventPlayerLowHP(Position).Publish();
        }
    }

    private void SetFootsteps(bool isPlaying)
    {
        _isFootstepsPlaying = isPlaying;
        new GameViewEventPlayerFootsteps(_characterName, _playerTransform, _footstepsId, isPlaying, IsKeyOff: false, Parameters: null).Publish();
    }
}
