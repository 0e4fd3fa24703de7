/*
 * Checks the timing of weapon attacks tick by tick, on the server's weapon and on the copy with
 * which a client predicts its own attacks. Play and the loops in the tests update the weapon once
 * per tick and turn its state into a letter, so a whole attack can be compared with a string.
 * TestWeapon only records the tick of each shot, which Play has to set before it updates the
 * weapon. The clip is tested on its own, without a weapon or a match.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.Weapons.Client;
using static Game.Common.Fight.WeaponSystem.WeaponServerStates;

namespace Fight.Tests.Weapons;

/// <summary>
/// Weapon states are written as one letter per tick: - idle, P aiming, B delay before a shot, S shot, D delay within a burst, A delay after the
/// attack, C cancelled.
/// </summary>
public sealed class ShotTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance of the class for each test case, so every case has a match of its
    /// own, which Dispose ends.
    /// </summary>
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1);

    public ShotTests() => _match.Run(5);

    private Container Container => _match.Match.Core.Container;

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// The burst weapon waits in ticks 0 and 1, shoots in tick 2 and then after every three ticks
    /// of delay, in ticks 6 and 10. The salvo weapon fires all three shots within tick 0, so only
    /// the delay after them is visible. An automatic attack starts with three ticks of aiming,
    /// which a continued one skips, so its shot comes in tick 1 instead of 4.
    /// </summary>
    [Theory]
    [InlineData(TestGame.BurstWeapon, false, false, "BBSDDDSDDDSAAAA-", "2 6 10")]
    [InlineData(TestGame.SalvoWeapon, false, false, "A--", "0 0 0")]
    [InlineData(TestGame.AimedWeapon, true, false, "PPPBS--", "4")]
    [InlineData(TestGame.AimedWeapon, true, true, "BS--", "1")]
    public void AttacksPassThroughTheirStatesInTime(int weaponDefId, bool isAuto, bool isContinued, string states, string shots)
    {
        var weapon = CreateWeapon(weaponDefId);
        Assert.True(weapon.ServerPerformMainAttack(isAuto, isContinued));
        // A second attack is refused as long as the first one hasn't got to its final delay.
        Assert.False(weapon.ServerPerformMainAttack(isAuto, isContinued));
        Assert.Equal(states, Play(states.Length, weapon));
        Assert.Equal(shots, string.Join(' ', weapon.Shots));
        Assert.Equal(0, weapon.ShootNumber);
    }

    [Fact]
    public void AttacksQueuedDuringTheDelayWaitAndCancelledOnesAreVisible()
    {
        var weapon = CreateWeapon(TestGame.BurstWeapon);
        weapon.ServerPerformMainAttack(false, false);
        // Twelve ticks end with the first A of the attack, in tick 11, so three ticks of the delay
        // are left.
        Play(12, weapon);
        Assert.True(weapon.ServerPerformMainAttack(false, false));
        // The queued attack follows directly after the three remaining ticks, without an idle tick
        // in between.
        Assert.Equal("AAABB", Play(5, weapon));
        weapon.ServerCancelActions();
        // The cancelled state lasts for one tick, so that it can be seen, and then the weapon is
        // idle.
        Assert.Equal("C-", Play(2, weapon));

        // With only the capability to move, both the main and the rage attack are refused.
        _match.Players[0].CurrentCapabilities = Capabilities.Movement;
        Assert.False(weapon.ServerPerformMainAttack(false, false) || weapon.ServerPerformRageAttack(false));
    }

    /// <summary>The prediction shows the attack at once, and waits at its end for the server's confirmation.</summary>
    [Theory]
    [InlineData(null, "BBSDDDSDDDSAAAAAAAAA-")]
    [InlineData(3, "BBSDDDSDDDSAAAAAAA---")]
    [InlineData(19, "BBSDDDSDDDSAAAAAAAAABSDDDS")]
    public void APredictedAttackEndsWhenItIsConfirmedOrAfterFiveTicks(int? delay, string states)
    {
        // An attack ends with four A in ticks 11 to 14, and without a confirmation the copy waits
        // five more, up to tick 19. If the server starts in tick 3, its own attack ends three
        // ticks later than the prediction, so the copy is idle from tick 18. If it starts in tick
        // 19, the copy drops the prediction in tick 20 and shows the second B of the server's
        // attack.
        var weapon = CreateWeapon(TestGame.BurstWeapon);
        var copy = Container.Create<ClientWeaponOwn>(copy => copy.Init(weapon));
        copy.RunShootSimulation(false, false, Vector2.up);
        var seen = "";
        for (var tick = 0; tick < states.Length; tick++)
        {
            if (tick == delay)
                weapon.ServerPerformMainAttack(false, false);
            // The server's weapon is updated first, so that the copy sees its state of the same
            // tick.
            weapon.ServerWeaponUpdate();
            copy.OnClientTick();
            seen += Letter(copy);
        }
        Assert.Equal(states, seen);
    }

    [Fact]
    public void APredictedAttackIsCancelledTogetherWithTheServersOne()
    {
        var weapon = CreateWeapon(TestGame.BurstWeapon);
        var copy = Container.Create<ClientWeaponOwn>(copy => copy.Init(weapon));
        copy.RunShootSimulation(false, false, Vector2.up);
        copy.OnClientTick();
        // The server has never started this attack, but its cancellation must still end the
        // prediction.
        weapon.ServerCancelActions();
        weapon.ServerWeaponUpdate();
        Assert.Equal((false, 'C'), (copy.IsActing, Letter(copy)));
        weapon.ServerWeaponUpdate();
        Assert.Equal('-', Letter(copy));
    }

    [Fact]
    public void ClipCellsRefillOneByOneAfterADelay()
    {
        // Two cells, ten updates to refill one, and a delay of 3. The first four updates add
        // nothing and the fifth adds 0.1, so the first cell is full after update 14 (index 13) and
        // the second after update 24 (index 23). Then the count stays at 2.
        var clip = new WeaponClipController(2, 10, 3);
        Assert.Equal([true, true, false], [clip.UseCell(), clip.UseCell(), clip.UseCell()]);
        var full = Enumerable.Range(0, 30).Select(_ =>
        {
            clip.Update();
            return clip.FilledCellsCount;
        }).ToArray();
        Assert.Equal([0f, 0f, 0f, 0f, 0.1f], full[..5]);
        Assert.Equal((1f, 2f, 2f), (full[13], full[23], full[29]));
    }

    /// <summary>
    /// Ticks are counted from 0 in each call, so the numbers in Shots are relative to the call of
    /// Play in which they were recorded.
    /// </summary>
    private static string Play(int ticks, TestWeapon weapon)
    {
        var states = "";
        for (var tick = 0; tick < ticks; tick++)
        {
            weapon.Tick = tick;
            weapon.ServerWeaponUpdate();
            states += Letter(weapon);
        }
        return states;
    }

    /// <summary>
    /// Takes the base type, so that the server's weapon and the client's copy are read in the same
    /// way. A state without a letter becomes a question mark, which no expected string contains.
    /// </summary>
    private static char Letter(BaseWeaponSyncModel weapon) => weapon.CurrentServerState switch
    {
        Idle => '-',
        BeforeAutoShootDelay => 'P',
        BeforeShootDelay => 'B',
        Shoot => 'S',
        BurstDelay => 'D',
        AfterShootDelay => 'A',
        Canceled => 'C',
        _ => '?',
    };

    /// <summary>
    /// The weapon belongs to the only player of the match, whose capabilities decide whether it may
    /// attack.
    /// </summary>
    private TestWeapon CreateWeapon(int weaponDefId)
    {
        var weapon = Container.Create<TestWeapon>();
        var definitions = BaseDataFacade.Instance;
        weapon.InitWeapon(_match.Players[0].Profile!, definitions.WeaponDefs[weaponDefId], definitions.WeaponSkinDefs[1], 0);
        weapon.ConnectPlayer(_match.Players[0]);
        return weapon;
    }

    private sealed class TestWeapon : BaseServerWeapon
    {
        public List<int> Shots { get; } = [];

        public int Tick { get; set; }

        public override float Range => 5f;

        /// <summary>
        /// Nothing is fired; the shot is only noted with the tick that Play has set.
        /// </summary>
        public override void PerformShoot() => Shots.Add(Tick);
    }
}
