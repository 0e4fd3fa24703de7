using System.Numerics;
using Engine.Input;
using Fight.Tests.Matches;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Input;
using Game.Server.Fight.Actors.Enemies;
using KrobleView._Zaridoro.Facade.DI;

namespace Client.Tests.Hud;

/// <summary>From the keys through the sticks on the screen to what the match is told.</summary>
public sealed class StickKeysTests
{
    private static readonly Vector2 Away = new(2f, 0f);
    private static readonly Vector2 Body = new(0.1f, 0.1f);

    /// <summary>Each row holds keys for some frames, with the mouse somewhere, and names what the match hears of weapons and perk.</summary>
    public static TheoryData<string, string, string> Inputs => new()
    {
        // What sounds right is right.
        { "aims and fires while the button is held", "MouseLeft 20 away", "ManualShootHold None" },
        { "a click as short as a frame is still a shot", "MouseLeft 1 away", "ManualShootHold None" },
        { "a click on oneself lets the match aim", "MouseLeft 3 body", "AutoShoot None" },
        { "a perk is launched when the key is let go", "Space 15 away", "perk:GoodAiming perk:ManualShoot perk:None" },
        // What sounds right but isn't.
        { "a perk let go over oneself is taken back", "Space 15 away, Space 15 body", "perk:GoodAiming perk:None" },
        { "the strong weapon does nothing without energy", "Q 15 away", "" },
        { "nor does it take the other weapon away", "MouseLeft 10 away, MouseLeft+Q 10 away", "ManualShootHold None" },
        { "who stops hearing keys doesn't let go", "Space 15 away, Space 5 deaf", "perk:GoodAiming perk:None" },
        { "what is still held afterwards aims again", "Space 15 away, Space 5 deaf, Space 5 away", "perk:GoodAiming perk:None perk:GoodAiming perk:ManualShoot perk:None" },
    };

    [Theory]
    [MemberData(nameof(Inputs))]
    public void TheMatchHearsWhatThePlayerMeans(string story, string script, string expected)
    {
        Assert.NotEmpty(story);
        using var hud = Start();
        var model = hud.Open();
        var (input, heard) = (hud.Facade.GetCurrentInput(), new List<string>());
        input.PropertyChanged += (_, change) =>
        {
            if (change.PropertyName == nameof(IRxUserInput.AttackAxisState))
                heard.Add($"{input.AttackAxisState}");
            else if (change.PropertyName == nameof(IRxUserInput.PerkAxisState))
                heard.Add($"perk:{input.PerkAxisState}");
        };
        hud.PassUntil(() => !hud.Facade.GetCurrentPerks()!.First().IsCooldownInProgress);
        heard.Clear();
        foreach (var part in script.Split(", "))
        {
            if (part.Split(' ') is not [var keys, var frames, var mouse])
                throw new FormatException(part);
            hud.Offset = mouse == "body" ? Body : Away;
            model.IsEnableInput = mouse != "deaf";
            foreach (var key in keys.Split('+'))
                InputDevices.Press(Enum.Parse<Key>(key));
            hud.Run(int.Parse(frames));
        }
        InputDevices.ReleaseAll();
        hud.Run(20);
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void AStepAsShortAsAFrameIsWalked()
    {
        using var hud = Start();
        hud.Open();
        var player = hud.Match.Players[0];
        var place = player.Position;
        InputDevices.Press(Key.D);
        hud.Run(1);
        InputDevices.Release(Key.D);
        hud.Run(20);
        Assert.InRange(player.Position.x - place.x, 0.1f, 1f);
        Assert.Equal(default, hud.Facade.GetCurrentInput().WalkAxis);
    }

    [Fact]
    public void WhatIsThrownLandsUnderTheMouse()
    {
        var character = Enumerable.Range(1, TestGame.CharacterCount).First(static id =>
            Game.Common.Definitions.BaseDataFacade.Instance.WeaponDefs[TestGame.MainWeapon(id)].AimingType == AimingType.InPointRelease);
        using var hud = Start(character);
        hud.Open();
        hud.Offset = new Vector2(hud.Facade.GetCurrentPlayerMainWeapon()!.WeaponDef!.Bullet!.FlyDistance / 2f, 0f);
        InputDevices.Press(Key.MouseLeft);
        hud.Run(10);
        Assert.Equal(0.5f, hud.Facade.GetCurrentInput().AttackAxis.x, 0.01f);
        Assert.Equal(InputAxisState.GoodAiming, hud.Facade.GetCurrentInput().AttackAxisState);
    }

    [Fact]
    public void ShotsHitWhatTheMousePointsAt()
    {
        using var hud = Start(TestGame.CharacterWith(WeaponDef.ProjectileType.Bullet));
        hud.Open();
        var player = hud.Match.Players[0];
        var toy = hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, player.Position + new Game.Common.Base.Vector2(-1f, 1f));
        var health = toy.Health;
        InputDevices.Press(Key.MouseLeft);
        for (var i = 0; i < 250 && !toy.IsDead && toy.Health == health; i++)
        {
            hud.Offset = new Vector2(toy.Position.x - player.Position.x, toy.Position.y - player.Position.y);
            hud.Run(1);
        }
        Assert.True(toy.Health < health);
    }

    private static HudMatch Start(int character = 0)
    {
        TestGame.Load();
        return new HudMatch(
            new TestMatch(GameModeCode.DevMode, players: 1, character: character == 0 ? null : _ => character), GameModeCode.DevMode);
    }
}
