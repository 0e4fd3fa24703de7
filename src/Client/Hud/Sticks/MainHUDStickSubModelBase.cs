using Core.Client.UI;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Base;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight;
using Game.Common.Fight.Input;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;

namespace Client.Hud.Sticks;

/// <summary>A stick that aims.</summary>
public interface IMainHUDStickSubModel : ISubModel;

public interface IMainHUDMoveStickSubModel : ISubModel;

public interface IMainHUDMainAttackStickSubModel : IMainHUDStickSubModel;

public interface IMainHUDRageAttackStickSubModel : IMainHUDStickSubModel;

public interface IMainHUDPerkStickSubModel : IMainHUDStickSubModel;

/// <summary>Converts the state of a stick into input of the current player.</summary>
public abstract partial class MainHUDStickSubModelBase<TSelf>(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<TSelf>(log)
    where TSelf : MainHUDStickSubModelBase<TSelf>
{
    [Observable] public partial StickActivationState ActivationState { get; set; }

    [Observable] public partial StickActionState ActionState { get; set; }

    [Observable] public partial StickZoneState ZoneState { get; set; }

    /// <summary>The direction of the stick, with a length of up to 1.</summary>
    [Observable] public partial Vector2 Axis { get; set; }

    [Observable] public partial Capabilities PlayerCapabilities { get; private set; }

    /// <summary>Whether the stick has been used in this match.</summary>
    [Observable] public partial bool HasBeenUsed { get; private set; }

    protected IRxZaridoroFacade RxZaridoroFacade { get; } = rxZaridoroFacade;

    protected IRxPlayer Player { get; private set; } = null!;

    protected IRxUserInput UserInput { get; private set; } = null!;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Player = RxZaridoroFacade.GetCurrentPlayer()!;
        UserInput = RxZaridoroFacade.GetCurrentInput();
        CompositeDisposable.Follow(Player, player => player.CurrentCapabilities, capabilities => PlayerCapabilities = capabilities);
        CompositeDisposable.Follow(this, stick => stick.ActionState, action => HasBeenUsed |= action != StickActionState.None);
    }
}

/// <summary>
/// Base class of sticks that aim. Action, zone and axis change one after another, so the match receives mixed states in between. This is harmless:
/// the match keeps a released shot until its next tick, and ignores all changes until then.
/// </summary>
public abstract class MainHUDAimStickSubModelBase<TSelf>(IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : MainHUDStickSubModelBase<TSelf>(rxZaridoroFacade, log), IMainHUDStickSubModel
    where TSelf : MainHUDAimStickSubModelBase<TSelf>
{
    protected override void OnInitialize()
    {
        base.OnInitialize();
        CompositeDisposable.Follow(
            this,
            stick => stick.ActionState,
            stick => stick.ZoneState,
            stick => stick.Axis,
            (action, zone, axis) => UpdateActivation((action, zone, axis)));
    }

    protected abstract void UpdateActivation((StickActionState Action, StickZoneState Zone, Vector2 Axis) activationState);

    /// <summary>For things that are thrown, returns the axis, whose length is a share of the range; for everything else, its direction.</summary>
    protected static Vector2 GetAim(Vector2 axis, AimingType? aimingType) => aimingType == AimingType.InPointRelease ? axis : axis.normalized;

    /// <summary>Returns the state for actions that happen once, when the stick is released.</summary>
    protected static InputAxisState GetReleaseState(StickActionState action, StickZoneState zone) => (action, zone) switch
    {
        (StickActionState.Tap, StickZoneState.Tap) => InputAxisState.AutoShoot,
        (StickActionState.Hold, StickZoneState.Dead) => InputAxisState.BadAiming,
        (StickActionState.Hold, StickZoneState.Free) => InputAxisState.GoodAiming,
        (StickActionState.Release, StickZoneState.Free) => InputAxisState.ManualShoot,
        _ => InputAxisState.None,
    };
}
