/*
 * Sends simulated keys, mouse positions and touches to a running match and checks the input that
 * the match receives from the sticks. Each test creates its own HudMatch with Start and opens the
 * view. Tests about the order of events then call Listen, which waits for the perk and returns a
 * list that keeps growing while frames run; others read the current axes instead. Input takes
 * effect only when frames run, so presses, moves and releases are separated by Run.
 */
using System.Numerics;
using Client.Hud.Sticks;
using Core.Client.Vellum.UI.Extensions;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight;
using Game.Common.Fight.Input;
using Game.Server.Fight.Actors.Enemies;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;

namespace Client.Tests.Hud;

/// <summary>Tests the way from keys, mouse and fingers through the sticks to the input of the match.</summary>
public sealed class StickKeysTests
{
    /// <summary>
    /// The offset of the mouse from the player, in units of the match: far enough to aim.
    /// </summary>
    private static readonly Vector2 Away = new(2f, 0f);
    /// <summary>
    /// So near that the mouse counts as pointing at the player, which leaves the aim to the match
    /// or cancels a perk.
    /// </summary>
    private static readonly Vector2 Body = new(0.1f, 0.1f);

    /// <summary>A description, the keys with their frames and the position of the mouse, and the resulting input states.</summary>
    public static TheoryData<string, string, string> Inputs => new()
    {
        // Input that has an effect.
        { "aims and fires while the button is held", "MouseLeft 20 away", "ManualShootHold None" },
        { "a click as short as a frame is still a shot", "MouseLeft 1 away", "ManualShootHold None" },
        { "a click on the player lets the match aim", "MouseLeft 3 body", "AutoShoot None" },
        { "a perk is launched when the key is released", "Space 15 away", "perk:GoodAiming perk:ManualShoot perk:None" },
        // Input that has no effect, or is cancelled.
        { "a perk that is released over the player is cancelled", "Space 15 away, Space 15 body", "perk:GoodAiming perk:None" },
        { "the strong weapon does nothing without energy", "Q 15 away", "" },
        { "the strong weapon doesn't interrupt the main one without energy", "MouseLeft 10 away, MouseLeft+Q 10 away", "ManualShootHold None" },
        { "locked controls don't count as a release", "Space 15 away, Space 5 deaf", "perk:GoodAiming perk:None" },
        {
            "a key that is still held afterwards aims again", "Space 15 away, Space 5 deaf, Space 5 away",
            "perk:GoodAiming perk:None perk:GoodAiming perk:ManualShoot perk:None"
        },
    };

    /// <summary>The distances of a finger from the middle of a stick, in units of the canvas, and the resulting states.</summary>
    public static TheoryData<string, int[], bool, string> Touches => new()
    {
        { "MainAttack", [0], false, "AutoShoot None" },
        { "MainAttack", [60], false, "AutoShoot None" },
        { "MainAttack", [0, 85, 200], false, "AutoShootHold ManualShootHold None" },
        { "Perk", [0, 85, 200], false, "perk:BadAiming perk:GoodAiming perk:ManualShoot perk:None" },
        { "Perk", [0, 200, 20], false, "perk:GoodAiming perk:None" },
        // The system cancels the touch, for example for a call. This isn't a release.
        { "Perk", [0, 200], true, "perk:GoodAiming perk:None" },
    };

    /// <summary>Scripted matches lock the sticks while they show something.</summary>
    [Fact]
    public void LockedSticksIgnoreFingers()
    {
        using var hud = Start();
        var model = hud.Open();
        var inputStates = Listen(hud);
        var stickPosition = Find(hud, "MainAttack").Background.Transform.Position2d();
        // The list of states is never cleared, so each round expects all states so far. The lock
        // adds "None" to end the shot of the first round, and the third round adds nothing.
        foreach (var (isEnabled, distance, expected) in
            new[] { (true, 200f, "ManualShootHold"), (false, 200f, "ManualShootHold None"), (false, 0f, "ManualShootHold None") })
        {
            model.IsEnableInput = isEnabled;
            // The finger first touches the middle of the stick and is then dragged from there, as
            // the same finger 0.
            InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(stickPosition));
            hud.Run(3);
            InputDevices.Touch(0, hud.Canvas.Camera.WorldToScreen(stickPosition - new Vector2(distance, 0f)));
            hud.Run(20);
            Assert.Equal(expected, string.Join(' ', inputStates));
            // The finger of the first round stays down on purpose, so that the lock hits a stick
            // that is in use.
            if (!isEnabled)
                InputDevices.Lift(0);
        }
    }

    [Theory]
    [MemberData(nameof(Touches))]
    public void FingersControlTheSticks(string stick, int[] distances, bool isCancelled, string expected)
    {
        using var hud = Start();
        hud.Open();
        var inputStates = Listen(hud);
        var stickPosition = Find(hud, stick).Background.Transform.Position;
        // A perk aims badly at 85 and well at 200. Going back to 20 cancels it, so lifting the
        // finger there launches nothing.
        foreach (var distance in distances)
        {
            InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(new Vector2(stickPosition.X - distance, stickPosition.Y)));
            hud.Run(3);
        }
        // ReleaseAll stands for a touch that the system takes away, and Lift for a finger that the
        // player raises. After a drag to 200 only Lift may launch the perk.
        if (isCancelled)
            InputDevices.ReleaseAll();
        else
            InputDevices.Lift(0);
        hud.Run(20);
        Assert.Equal(expected, string.Join(' ', inputStates));
    }

    /// <summary>A key that is still held counts again afterwards, but a finger has to be put down again.</summary>
    [Fact]
    public void StatusEffectsThatBlockThePerkCancelItsAim()
    {
        using var hud = Start();
        hud.Open();
        var inputStates = Listen(hud);
        var stick = Find(hud, "Perk");
        var stickPosition = stick.Background.Transform.Position;
        foreach (var distance in (ReadOnlySpan<int>)[0, 200])
        {
            InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(new Vector2(stickPosition.X - distance, stickPosition.Y)));
            hud.Run(3);
        }
        // The finger is still on the stick when the effect begins, so the aim has to be cancelled
        // without a release.
        hud.Match.Players[0].StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Freeze, 10);
        hud.Run(100);
        // The effect is over and the stick works again. Without this check, the perk could fail to
        // launch merely because it is still blocked.
        Assert.True(stick.IsInteractable);
        // The finger aimed before the effect, so raising it now must not count as a release of
        // that aim.
        InputDevices.Lift(0);
        hud.Run(20);
        Assert.Equal("perk:GoodAiming perk:None", string.Join(' ', inputStates));
    }

    [Fact]
    public void WeaponWhoseButtonWasPressedLastIsUsed()
    {
        using var hud = Start();
        hud.Open();
        var rage = hud.Match.Players[0].Profile!.RageModel!;
        // Without full energy the key Q would do nothing and the main weapon would stay in use.
        rage.CurrentEnergyCount = rage.MaxEnergyCount;
        hud.Run(20);
        var inputStates = Listen(hud);
        InputDevices.Press(Key.MouseLeft);
        hud.Run(10);
        InputDevices.Press(Key.Q);
        hud.Run(10);
        // The left button is still held, but Q was pressed later and therefore wins.
        Assert.Equal(ActiveAttackAxis.Rage, hud.Facade.GetCurrentInput().ActiveAttackAxis);
        InputDevices.Release(Key.Q);
        hud.Run(20);
        // The main weapon fires until Q interrupts it with "None". Q then aims, shoots on its
        // release and ends with another "None". Since the left button is still held, the main
        // weapon continues.
        Assert.Equal("ManualShootHold None GoodAiming ManualShoot None ManualShootHold", string.Join(' ', inputStates));
    }

    [Theory]
    [MemberData(nameof(Inputs))]
    public void KeysAndMouseAreConvertedToInputStates(string story, string script, string expected)
    {
        // The story only names the case in the test results, but xUnit's analyzers expect
        // parameters to be used.
        Assert.NotEmpty(story);
        using var hud = Start();
        var model = hud.Open();
        var inputStates = Listen(hud);
        foreach (var step in script.Split(", "))
        {
            // A step consists of the keys, the number of frames and the position of the mouse, for
            // example "MouseLeft+Q 10 away".
            if (step.Split(' ') is not [var keys, var frames, var mouse])
                throw new FormatException(step);
            hud.Offset = mouse == "body" ? Body : Away;
            // In a step with "deaf" the controls are locked, while the mouse stays away from the
            // player.
            model.IsEnableInput = mouse != "deaf";
            // Keys aren't released between steps. In "Space 15 away, Space 15 body" the key is
            // held for all 30 frames and only the mouse moves.
            foreach (var key in keys.Split('+'))
                InputDevices.Press(Enum.Parse<Key>(key));
            hud.Run(int.Parse(frames));
        }
        // For keys this counts as a release, so a perk that is still aimed is launched here.
        InputDevices.ReleaseAll();
        hud.Run(20);
        Assert.Equal(expected, string.Join(' ', inputStates));
    }

    /// <summary>Players keep holding the button while they wait until they can shoot again.</summary>
    [Theory]
    [InlineData(StatusEffectType.Freeze)]
    [InlineData(StatusEffectType.Sleep)]
    [InlineData(null)]
    public void HeldButtonFiresAsSoonAsThePlayerCanShoot(StatusEffectType? effect)
    {
        using var hud = Start(TestGame.CharacterWith(WeaponDef.ProjectileType.Bullet));
        hud.Open();
        var player = hud.Match.Players[0];
        // Without an effect the player is killed instead, and has to wait for the respawn.
        if (effect is { } kind)
            player.StatusEffectHolder.ApplyStatusEffect(1, kind, 20);
        else
            player.ImpactHealth(-1000, null);
        hud.Run(20);
        InputDevices.Press(Key.MouseLeft);
        hud.Run(20);
        // Proves that the button was pressed while shooting was impossible, which is the situation
        // to be tested.
        Assert.False(CanShoot());
        // The limit of 1000 frames ends the test with a failure if the player never recovers.
        for (var frame = 0; frame < 1000 && !CanShoot(); frame++)
            hud.Run(1);
        var hasShot = false;
        for (var frame = 0; frame < 50 && !hasShot; frame++)
        {
            // Frames are run one by one, so that a shot isn't missed if its flag is set only
            // briefly.
            hud.Run(1);
            hasShot = player.Profile!.Input!.ShootWasMade;
        }
        Assert.True(hasShot);

        // Both conditions are needed, because the test covers death as well as effects that take
        // the weapon away.
        bool CanShoot() => !player.IsDead && player.CurrentCapabilities.HasFlag(Capabilities.UseMainWeapon);
    }

    /// <summary>The message box closes when the key is pressed, and the key is released a moment later.</summary>
    [Fact]
    public void KeyThatClosesAMessageBoxLaunchesNoPerk()
    {
        using var hud = Start();
        hud.Open();
        var inputStates = Listen(hud);
        var answers = 0;
        hud.Manager.SystemMessage("Title", "Leave?").WithButton("No", () => answers++, isHighlighted: true);
        hud.Run(20);
        // Tab and Space are pressed and released in turn. Space answers the message box, and its
        // release comes after the box has closed.
        foreach (var key in (ReadOnlySpan<Key>)[Key.Tab, Key.Space])
        {
            InputDevices.Press(key);
            hud.Run(5);
            InputDevices.Release(key);
            hud.Run(20);
        }
        // One answer shows that the box has reacted, and the empty list shows that the same key
        // press didn't reach the perk.
        Assert.Equal((1, ""), (answers, string.Join(' ', inputStates)));
        // The next press belongs to the match again, so the lock must not outlast the key press
        // that closed the box.
        InputDevices.Press(Key.Space);
        hud.Run(15);
        InputDevices.Release(Key.Space);
        hud.Run(20);
        Assert.Equal("perk:GoodAiming perk:ManualShoot perk:None", string.Join(' ', inputStates));
    }

    /// <summary>Losing the focus isn't a release, so nothing is fired.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void InputStopsWhenTheWindowLosesTheFocus(bool hasKeys)
    {
        using var hud = Start();
        hud.Open();
        var inputStates = Listen(hud);
        if (hasKeys)
        {
            InputDevices.Press(Key.D);
            InputDevices.Press(Key.Space);
        }
        else
        {
            // Finger 0 holds the stick for moving and finger 1 the perk, which needs the
            // multi-touch that Start switches on.
            var (move, perk) = (Find(hud, "Move").Background.Transform.Position2d(), Find(hud, "Perk").Background.Transform.Position2d());
            foreach (var distance in (ReadOnlySpan<float>)[0f, 250f])
            {
                InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(move + new Vector2(distance, 0f)));
                InputDevices.Touch(1, hud.Canvas.Camera.WorldToScreen(perk - new Vector2(distance, 0f)));
                hud.Run(3);
            }
        }
        hud.Run(15);
        // Makes sure that the player is really walking, or the check after the loss of focus would
        // prove nothing.
        Assert.Equal(1f, hud.Facade.GetCurrentInput().WalkAxis.x, 0.1f);
        GameWindow.Change(GameWindow.Width, GameWindow.Height, hasFocus: false);
        // No frame has run since the focus was lost, so the input must be reset at once.
        Assert.Equal(default, hud.Facade.GetCurrentInput().WalkAxis);
        // Keys and fingers are released only now. The perk was cancelled before, so
        // "perk:ManualShoot" must not appear.
        InputDevices.ReleaseAll();
        hud.Run(20);
        Assert.Equal("perk:GoodAiming perk:None", string.Join(' ', inputStates));
    }

    [Theory]
    [InlineData("W", 0f, 1f)]
    [InlineData("A", -1f, 0f)]
    [InlineData("S", 0f, -1f)]
    [InlineData("Right", 1f, 0f)]
    [InlineData("Up Left", -0.71f, 0.71f)]
    [InlineData("W Down", 0f, 0f)]
    public void KeysMoveThePlayerInTheirDirection(string keys, float x, float y)
    {
        using var hud = Start();
        hud.Open();
        foreach (var key in keys.Split(' '))
            InputDevices.Press(Enum.Parse<Key>(key));
        hud.Run(5);
        var walk = hud.Facade.GetCurrentInput().WalkAxis;
        // Diagonals have the same length as straight directions: 1 / √2 is about 0.71 on each
        // axis. Opposite keys such as W and Down cancel each other out.
        Assert.Equal((x, y), (MathF.Round(walk.x, 2), MathF.Round(walk.y, 2)));
    }

    [Fact]
    public void KeyPressesOfASingleFrameMoveThePlayer()
    {
        using var hud = Start();
        hud.Open();
        var player = hud.Match.Players[0];
        var startPosition = player.Position;
        InputDevices.Press(Key.D);
        // The key is down for one frame only. The press must still reach the match, though it is
        // over before the player has moved far.
        hud.Run(1);
        InputDevices.Release(Key.D);
        hud.Run(20);
        Assert.InRange(player.Position.x - startPosition.x, 0.1f, 1f);
        Assert.Equal(default, hud.Facade.GetCurrentInput().WalkAxis);
    }

    [Fact]
    public void ThrownWeaponsAndPerksLandUnderTheMouse()
    {
        using var hud = Start(FindCharacter(AimingType.InPointRelease));
        hud.Open();
        // Half the range of the weapon must give half the axis, 0.5, so that the throw lands under
        // the mouse and not at full range.
        hud.Offset = new Vector2(hud.Facade.GetCurrentPlayerMainWeapon()!.WeaponDef!.Bullet!.FlyDistance / 2f, 0f);
        InputDevices.Press(Key.MouseLeft);
        hud.Run(10);
        Assert.Equal(0.5f, hud.Facade.GetCurrentInput().AttackAxis.x, 0.01f);
        // Thrown weapons only aim while the button is held and shoot on its release.
        Assert.Equal(InputAxisState.GoodAiming, hud.Facade.GetCurrentInput().AttackAxisState);

        var perk = hud.Facade.GetCurrentPerks()!.First();
        hud.PassUntil(() => !perk.IsCooldownInProgress);
        // The same rule with the range of the perk, this time upwards, so the result is on the y
        // axis.
        hud.Offset = new Vector2(0f, perk.Distance / 2f);
        InputDevices.Press(Key.Space);
        hud.Run(10);
        Assert.Equal(0.5f, hud.Facade.GetCurrentInput().PerkAxis.y, 0.01f);
    }

    [Fact]
    public void ThrowsAreDelayedUntilTheWeaponIsReady()
    {
        using var hud = Start(FindCharacter(AimingType.InPointRelease));
        hud.Open();
        var inputStates = Listen(hud);
        // The second click follows after 23 frames, when the weapon isn't ready yet. It must be
        // kept until then and not be lost.
        for (var click = 0; click < 2; click++)
        {
            InputDevices.Press(Key.MouseLeft);
            hud.Run(3);
            InputDevices.Release(Key.MouseLeft);
            hud.Run(20);
        }
        hud.Run(200);
        // The second throw happens during the long wait above. Exactly two are expected, so no
        // click may count twice.
        Assert.Equal(2, inputStates.Count(static state => state == "ManualShoot"));
    }

    /// <summary>Players who know other weapons would just hold the button.</summary>
    [Theory]
    [InlineData(AimingType.InPointRelease, "Hold, aim, let go", "Hold, aim, let go", null)]
    [InlineData(AimingType.InSectorHold, "Shoot", null, null)]
    public void ReleaseHintIsShownUntilTheFirstThrow(AimingType aimingType, string? before, string? held, string? after)
    {
        using var hud = Start(FindCharacter(aimingType));
        hud.Open();
        hud.Run(3);
        Assert.Equal(before, Read());
        InputDevices.Press(Key.MouseLeft);
        // The hint has to remain during a long hold, because the weapon is thrown only on the
        // release.
        hud.Run(100);
        Assert.Equal(held, Read());
        InputDevices.Release(Key.MouseLeft);
        hud.Run(20);
        Assert.Equal(after, Read());

        // Reads the only label of the button, or null if there is none. More than one label makes
        // the test fail.
        string? Read() => Find(hud, "MainAttack").Transform.Parent!.SceneObject.GetComponentsInChildren<Label>()
            .SingleOrDefault()?.Text;
    }

    [Fact]
    public void MouseCanAimOverTheSticks()
    {
        using var hud = Start();
        hud.Open();
        // The mouse is put over the stick for moving. It must not act like a finger there, so the
        // player stands still and the shot is fired.
        InputDevices.MoveMouse(hud.Canvas.Camera!.WorldToScreen(Find(hud, "Move").Background.Transform.Position2d()));
        InputDevices.Press(Key.MouseLeft);
        hud.Run(10);
        Assert.Equal((default, InputAxisState.ManualShootHold), (hud.Facade.GetCurrentInput().WalkAxis, hud.Facade.GetCurrentInput().AttackAxisState));
    }

    /// <summary>Only things that are thrown land nearer.</summary>
    [Fact]
    public void SlightlyPushedSticksShootAtFullRange()
    {
        using var hud = Start();
        hud.Open();
        var stickPosition = Find(hud, "MainAttack").Background.Transform.Position2d();
        foreach (var distance in (ReadOnlySpan<float>)[0f, 100f])
        {
            InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(stickPosition - new Vector2(distance, 0f)));
            hud.Run(3);
        }
        // The stick is pushed by only 100, yet the axis is at its full length. The direction is
        // negative because the finger moved to the left.
        Assert.Equal(-1f, hud.Facade.GetCurrentInput().AttackAxis.x, 0.01f);
    }

    /// <summary>The stick follows the finger, so the player needn't drag it back all the way.</summary>
    [Fact]
    public void FingerThatTurnsBackTurnsThePlayer()
    {
        using var hud = Start();
        hud.Open();
        var stickPosition = Find(hud, "Move").Background.Transform.Position2d();
        // At 400 the stick has been dragged along with the finger. At 100 the finger is still to
        // the right of where it started, but already left of the middle of the moved stick, so the
        // axis is slightly negative.
        foreach (var (distance, expected) in new[] { (0, 0f), (400, 1f), (100, -0.09f) })
        {
            InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(stickPosition + new Vector2(distance, 0f)));
            hud.Run(5);
            Assert.Equal(expected, hud.Facade.GetCurrentInput().WalkAxis.x, 0.01f);
        }
        InputDevices.Lift(0);
        hud.Run(5);
        Assert.Equal(default, hud.Facade.GetCurrentInput().WalkAxis);
    }

    [Fact]
    public void ShotsHitWhatTheMousePointsAt()
    {
        using var hud = Start(TestGame.CharacterWith(WeaponDef.ProjectileType.Bullet));
        hud.Open();
        // The bullet starts this far above the feet, while the mouse is level with them. The aim
        // must therefore lead down by this height over the distance of the mouse.
        var height = hud.Facade.GetCurrentPlayerMainWeapon()!.WeaponDef!.BulletSpawnOffset.y;
        InputDevices.Press(Key.MouseLeft);
        hud.Run(10);
        // Bullets start above the feet.
        Assert.Equal(-height / hud.Offset.X, hud.Facade.GetCurrentInput().AttackAxis.y / hud.Facade.GetCurrentInput().AttackAxis.x, 0.01f);

        var player = hud.Match.Players[0];
        var toy = hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, player.Position + new Game.Common.Base.Vector2(-1f, 1f));
        var health = toy.Health;
        // Ends at the first hit, or after 250 frames if all shots miss.
        for (var i = 0; i < 250 && !toy.IsDead && toy.Health == health; i++)
        {
            // The toy and the player can move, so the mouse follows with each frame.
            hud.Offset = new Vector2(toy.Position.x - player.Position.x, toy.Position.y - player.Position.y);
            hud.Run(1);
        }
        Assert.True(toy.Health < health);
    }

    /// <summary>Waits until the perk is ready, and records the input states from then on.</summary>
    private static List<string> Listen(HudMatch hud)
    {
        // The input object is kept, because its changes are observed below and its states are read
        // in the handler.
        var (input, inputStates) = (hud.Facade.GetCurrentInput(), new List<string>());
        // A perk that is still cooling down would not aim. Waiting before the handler is added
        // also keeps earlier changes out of the list.
        hud.PassUntil(() => !hud.Facade.GetCurrentPerks()!.First().IsCooldownInProgress);
        // Adds one entry for each change, not for each frame, so a state that is held for long
        // appears once. Only perk states have a prefix; the main and the strong weapon share the
        // attack axis.
        input.PropertyChanged += (_, change) =>
        {
            if (change.PropertyName == nameof(IRxUserInput.AttackAxisState))
                inputStates.Add($"{input.AttackAxisState}");
            else if (change.PropertyName == nameof(IRxUserInput.PerkAxisState))
                inputStates.Add($"perk:{input.PerkAxisState}");
        };
        return inputStates;
    }

    /// <summary>
    /// The joystick lies two levels below the part that has the name. Inactive joysticks are
    /// included, so a hidden stick is found as well.
    /// </summary>
    private static VirtualJoystickV2 Find(HudMatch hud, string stick) => hud.Canvas.SceneObject
        .GetComponentsInChildren<VirtualJoystickV2>(includeInactive: true)
        .First(joystick => joystick.Transform.Parent!.Parent!.SceneObject.Name == stick);

    /// <summary>
    /// Returns the lowest id of a character whose main weapon aims in this way, and throws if there
    /// is none. The definitions have to be loaded before they are searched.
    /// </summary>
    private static int FindCharacter(AimingType aimingType)
    {
        TestGame.Load();
        return Enumerable.Range(1, TestGame.CharacterCount)
            .First(id => BaseDataFacade.Instance.WeaponDefs[TestGame.MainWeapon(id)].AimingType == aimingType);
    }

    /// <summary>
    /// Ids of characters start at 1, so 0 is free to mean that the test doesn't care which one is
    /// used. The caller has to dispose the result.
    /// </summary>
    private static HudMatch Start(int character = 0)
    {
        TestGame.Load();
        // Matches switch multi-touch on. Earlier tests may have switched it off.
        GameInput.IsMultiTouchEnabled = true;
        return new HudMatch(
            new TestMatch(GameModeCode.DevMode, players: 1, character: character == 0 ? null : _ => character), GameModeCode.DevMode);
    }
}
