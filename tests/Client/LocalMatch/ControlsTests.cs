/*
 * Feeds mouse and key events through the controls and checks which weapon the resulting input
 * holds. The constructor enters a room with one player and runs it before giving its core to the
 * facade, which the controls write to and the tests read from. Each frame steps the host and then
 * updates the controls.
 */
using Client.LocalMatch;
using Client.Tests.Battle;
using Engine.Hosting;
using Engine.Input;
using Fight.Tests.Matches;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Input;

namespace Client.Tests.LocalMatch;

public sealed class ControlsTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1);
    private readonly TestRoom _room;
    private readonly RxZaridoroFacade _facade = new();
    private readonly Controls _controls;

    public ControlsTests()
    {
        _room = new TestRoom(_match).Enter();
        _room.Run(5);
        _facade.SetCore(_room.Room.Core!);
        _controls = new Controls(_facade);
    }

    private (ActiveAttackAxis Weapon, InputAxisState State) Stick =>
        (_facade.GetCurrentInput().Entity!.ActiveAttackAxis, _facade.GetCurrentInput().Entity!.AttackAxisState);

    [Fact]
    public void A_tap_between_two_ticks_shoots()
    {
        // Press and release both come before the first step, so no frame ever sees the button
        // held. The shot must still show after five frames and be over after ten more.
        InputDevices.Press(Key.MouseLeft);
        InputDevices.Release(Key.MouseLeft);
        for (var i = 0; i < 5; i++)
            Frame();
        Assert.Equal((ActiveAttackAxis.Main, InputAxisState.ManualShootHold), Stick);
        for (var i = 0; i < 10; i++)
            Frame();
        Assert.Equal((ActiveAttackAxis.None, InputAxisState.None), Stick);
    }

    [Fact]
    public void A_weapon_is_let_go_when_the_other_one_is_taken()
    {
        InputDevices.Press(Key.MouseLeft);
        // The rage weapon has not been charged yet, so Q leaves the main one active while the
        // mouse button stays down.
        Tap(Key.Q);
        Assert.Equal(ActiveAttackAxis.Main, Stick.Weapon);

        var rage = _match.Players[0].Profile!.RageModel!;
        rage.CurrentEnergyCount = rage.MaxEnergyCount;
        _room.Run(5);
        Tap(Key.Q);
        Assert.Equal(ActiveAttackAxis.Rage, Stick.Weapon);

        // Without energy the first one goes on.
        rage.CurrentEnergyCount = 0;
        // The room runs so that the changed energy reaches the input. No key is tapped here: the
        // button held since the start is what brings the main weapon back.
        _room.Run(5);
        Frame();
        Assert.Equal(ActiveAttackAxis.Main, Stick.Weapon);
    }

    public void Dispose()
    {
        // Key state is static and would outlive this test, so keys are released and stepped
        // through while the host still exists.
        InputDevices.ReleaseAll();
        _host.Step(0f);
        _host.Step(0f);
        _facade.Dispose();
        _room.Dispose();
        _match.Dispose();
        _host.Dispose();
    }

    private void Tap(Key key)
    {
        InputDevices.Press(key);
        InputDevices.Release(key);
        Frame();
    }

    private void Frame()
    {
        _host.Step(0.02f);
        // The point passed lies three units left of the mouse, so the aim has a direction and a
        // length that isn't zero.
        _controls.Update(GameInput.MousePosition - new System.Numerics.Vector2(3f, 0f), 1f);
    }
}
