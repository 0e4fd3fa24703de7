/*
 * Turns a player's input into shots of the main and the rage weapon, once per tick. Each tick
 * first updates the clip, then checks the rage weapon, then the main weapon, and finally updates
 * both weapons, so that the update already sees a shot started in the same tick. The input names
 * one attack axis at a time, so at most one of the two weapons can start. Death or a blocked
 * capability cancels a running attack.
 */
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Counters;
using Game.Server.Fight.RageSystem;

namespace Game.Server.Fight.WeaponSystem;

/// <summary>Fires a player's weapons according to the input. The rage weapon has priority and interrupts the main weapon.</summary>
public sealed class ServerWeaponAdapter : IServerWeaponAdapter
{
    private readonly Player _player;
    private readonly IGameActivityCounter _gameActivityCounter;
    private readonly RageModel _rageModel;
    private readonly BaseServerWeapon _mainWeapon;
    private readonly BaseServerWeapon _rageWeapon;
    private readonly InputDTO _input;
    /// <summary>
    /// Null if the main weapon has no clip cells; its shots are then limited only by
    /// IsReadyToNextShoot.
    /// </summary>
    private readonly WeaponClipController? _clip;
    /// <summary>
    /// True from a successful main shot for as long as the stick stays in use. It tells the weapon
    /// whether a shot continues an attack or begins a new one.
    /// </summary>
    private bool _isMainWeaponAttackInputContinues;

    public ServerWeaponAdapter(Player player, IGameActivityCounter gameActivityCounter)
    {
        ArgumentNullException.ThrowIfNull(player);
        _player = player;
        _gameActivityCounter = gameActivityCounter;
        // The weapons and the input object are fetched only once, so the profile must be complete
        // before the adapter is created, and replacing them there later has no effect here.
        _rageModel = player.Profile!.RageModel!;
        _mainWeapon = _rageModel.MainWeapon!;
        _rageWeapon = _rageModel.RageWeapon!;
        _input = player.Profile.Input!;
        if (_mainWeapon.ClipCells >= 1)
            _clip = new WeaponClipController(_mainWeapon.ClipCells, _mainWeapon.ClipCellRecoverDelay, _mainWeapon.ClipCellSuspendTime);
    }

    private static ILogger Log => field ??= LogManager.GetLogger<ServerWeaponAdapter>();

    public void ClientCheckPlayerInputOnTick()
    {
        _clip?.Update();
        CheckRageWeapon();
        CheckMainWeapon();
        _rageWeapon.ServerWeaponUpdate();
        _mainWeapon.ServerWeaponUpdate();
    }

    public void Reset() => _clip?.Reset();

    private static void Cancel(BaseServerWeapon weapon)
    {
        if (weapon.IsActing)
            weapon.ServerCancelActions();
    }

    private bool IsAttacking(ActiveAttackAxis axis) => _input.ShootWasMade && IsStickUsed(axis);

    private bool IsStickUsed(ActiveAttackAxis axis) => _input.AttackAxisCurrentType == axis && _input.AttackAxisState.IsAttack();

    private void CheckRageWeapon()
    {
        if (_player.IsDead || _player.IsBlocked(Capabilities.UseRage))
        {
            Cancel(_rageWeapon);
            return;
        }
        // A blocked rage weapon only can't start here; unlike the missing capability above, this
        // doesn't cancel an attack that is already running.
        if (!IsAttacking(ActiveAttackAxis.Rage) || _rageModel.IsRageWeaponBlocked || !_rageWeapon.IsReadyToNextShoot)
            return;
        if (!_rageWeapon.ServerPerformRageAttack(_input.AttackAxisState.IsAutoAttack()))
        {
            Log.Error($"Rage shoot wasn't launched. PlayerNetId - {_player.PlayerNetId}, WeaponDefId - {_rageWeapon.WeaponDefId}");
            return;
        }
        // Reached only after a successful launch: a failed one neither interrupts the main weapon
        // nor costs energy nor counts as used rage.
        Cancel(_mainWeapon);
        _isMainWeaponAttackInputContinues = false;
        _rageModel.CurrentEnergyCount = 0;
        _gameActivityCounter.CountRageUsed(_player);
    }

    private void CheckMainWeapon()
    {
        if (_player.IsDead || _player.IsBlocked(Capabilities.UseMainWeapon))
        {
            Cancel(_mainWeapon);
            _isMainWeaponAttackInputContinues = false;
            return;
        }
        if (!IsAttacking(ActiveAttackAxis.Main))
        {
            // While the stick is held, the client reports no shot in the ticks between two shots.
            _isMainWeaponAttackInputContinues &= IsStickUsed(ActiveAttackAxis.Main);
            return;
        }
        // The order matters: a cell is requested only when the weapon is ready, otherwise waiting
        // between two shots would use up the clip. Without a clip, the comparison of null with
        // false is false and the shot goes on.
        if (!_mainWeapon.IsReadyToNextShoot || _clip?.UseCell() == false)
            return;
        if (_mainWeapon.ServerPerformMainAttack(_input.AttackAxisState.IsAutoAttack(), _isMainWeaponAttackInputContinues))
            _isMainWeaponAttackInputContinues = true;
        else
            Log.Error($"Main shoot wasn't launched. PlayerNetId - {_player.PlayerNetId}, WeaponDefId - {_mainWeapon.WeaponDefId}");
    }
}
