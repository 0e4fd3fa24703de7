/*
 * Checks that a client which moves and shoots ahead of the server's answers stays in line with the
 * server. The tests build a match, put a TestClient on it and usually let both run for a while
 * before they measure. Run calls its callback after each client update, so the callback sees the
 * new state and sets the sticks for the next step. A stick keeps its value until it is changed,
 * which is why later runs can pass an empty callback and still walk. The weapon tests share
 * CountAttacks, which sets the attacks shown by the client against the shots fired by the server.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;

namespace Fight.Tests.Matches;

public class PredictionTests
{
    /// <summary>
    /// Turns a delay into ticks, so 300 ms are 3 ticks. It has to equal the step length that
    /// TestClient keeps in its own constant.
    /// </summary>
    private const int TickMs = 100;
    /// <summary>
    /// The distance walked in one tick with the stick held to the right, so 20 ticks give 6 units.
    /// </summary>
    private const float WalkPerTick = 0.3f;

    // More ticks than a player is dead.
    private const int Respawn = 60;

    /// <summary>Nothing pushes the player, so the server must never correct the prediction, however late its messages are.</summary>
    [Theory]
    [InlineData(0, 0f)]
    [InlineData(100, 0.05f)]
    [InlineData(300, 0.05f)]
    public void ThePredictedPlayerMovesWithoutJumps(int delayMs, float lateShare)
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 1, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] },
            location: TestGame.Location);
        using var client = new TestClient(match, delayMs, lateShare);
        client.Run(60, static (_, _) => { });
        var rnd = new Rnd(5);
        var last = client.ViewPosition;
        var longest = 0f;
        // Body is where the next step will start. It is kept from one tick and compared with
        // ViewPosition in the next, so the difference holds just the correction and not the
        // walking itself.
        var (body, largestCorrection) = (client.Body, 0f);
        client.Run(400, (input, tick) =>
        {
            // A new direction every 15 ticks gives the server a changed input to receive late,
            // while the steps between stay long enough to reach full speed.
            if (tick % 15 == 0)
                input.SetWalkRawAxis(rnd.InsideRect(new Rect(-1f, -1f, 2f, 2f)));
            longest = Math.Max(longest, (client.ViewPosition - last).magnitude);
            last = client.ViewPosition;
            // A step starts where the last one has ended, unless the server has corrected the player.
            largestCorrection = Math.Max(largestCorrection, (client.ViewPosition - body).magnitude);
            body = client.Body;
        });
        // While the player walks, the client is ahead of the server. The two positions can be
        // compared only after the stick is released and the last messages have arrived.
        client.Run(20, static (input, _) => input.SetWalkRawAxis(Vector2.zero));

        // Positions are sent with two decimal places.
        Assert.InRange(largestCorrection, 0f, 0.01f);
        // The lower bound of 0.15 proves that the player walked at all, since a player standing
        // still would also show no correction. The upper bound of 0.32 catches a jump.
        Assert.InRange(longest, WalkPerTick * 0.5f, WalkPerTick + 0.02f);
        Assert.True(
            (match.Players[0].Position - client.ViewPosition).magnitude < 0.02f,
            $"{match.Players[0].Position} on the server, {client.ViewPosition} on the client");
    }

    [Fact]
    public void PlayersAreNotMovedBackWhenTheServerCatchesUpAfterAStall()
    {
        const int Stall = 9;
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        using var client = new TestClient(match, 100, 0f);
        client.Run(60, static (input, _) => input.SetWalkRawAxis(Vector2.right));
        for (var i = 0; i < 5; i++)
        {
            // Nine client ticks pass without a server tick, then one client tick comes with ten
            // server ticks. Both sides have then made ten ticks, so the client's lead is the same
            // as before the stall. The 20 normal ticks let a late correction show up before the
            // next round.
            foreach (var (ticks, serverTicks) in new[] { (Stall, 0), (1, Stall + 1), (20, 1) })
            {
                client.ServerTicks = serverTicks;
                var last = client.ViewPosition;
                // The stick still points right from the first run, so each tick has to add about
                // 0.3 to x, during the stall as well as while the server catches up.
                client.Run(ticks, (_, _) =>
                {
                    Assert.Equal(WalkPerTick, client.ViewPosition.x - last.x, 0.02f);
                    last = client.ViewPosition;
                });
            }
        }
    }

    /// <summary>All steps since the corrected frame are repeated. If one were missing, the prediction would stay behind from then on.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void ACorrectionKeepsThePredictionAsFarAheadAsBefore(int delayMs)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        using var client = new TestClient(match, delayMs, 0f);
        var player = match.Players[0];
        client.Run(50, static (input, _) => input.SetWalkRawAxis(Vector2.right));
        // The client's lead over the server, measured while walking steadily. It has to be above
        // zero, or the comparison at the end would prove nothing about repeated steps.
        var lead = client.ViewPosition - player.ServerPosition;
        Assert.InRange(lead.x, WalkPerTick * 0.5f, WalkPerTick * 10);
        // Moves the player on the server alone, by an offset the client could not predict. After
        // 20 ticks the client must have taken over the offset and still have its old lead on both
        // axes.
        player.ServerMovementController!.ForceSetPosition(player.ServerPosition + new Vector2(-1f, 0.5f));
        client.Run(20, static (_, _) => { });
        Assert.Equal(lead.x, client.ViewPosition.x - player.ServerPosition.x, 0.02f);
        Assert.Equal(lead.y, client.ViewPosition.y - player.ServerPosition.y, 0.02f);
    }

    [Fact]
    public void RejoiningPlayersStartAtTheirPositionOnTheServer()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        // The first client is disposed at the end of this statement, before the second one joins
        // as the same player.
        using (var client = new TestClient(match, 100, 0f))
            client.Run(50, static (input, _) => input.SetWalkRawAxis(Vector2.right));
        using var again = new TestClient(match, 300, 0f);
        // The check runs from the first tick in which the client has an input, so a start at a
        // wrong place fails even if it is corrected soon after. The limit is 0.9 units.
        again.Run(20, (_, _) => Assert.InRange((again.ViewPosition - match.Players[0].ServerPosition).magnitude, 0f, 3 * WalkPerTick));
        // Shows that the player had really left the start. More than 10 units away, a client that
        // began at the start position would break the limit of 0.9 above.
        Assert.True((match.Players[0].ServerPosition - match.Players[0].StartPosition).magnitude > 10f);
    }

    /// <summary>With several server ticks per step, the client hears of the death and the respawn at the same time, as after a stall.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(300, 1)]
    [InlineData(0, Respawn)]
    public void AStickHeldThroughADeathWorksAfterTheRespawn(int delayMs, int serverTicks)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        using var client = new TestClient(match, delayMs, 0f);
        var player = match.Players[0];
        client.Run(50, static (input, _) => input.SetWalkRawAxis(Vector2.right));
        // Taking away exactly the current health kills the player on the server. The client learns
        // of it only through messages.
        player.ImpactHealth(-player.Health, null);
        client.ServerTicks = serverTicks;
        // The number of server ticks is the same in each case: 60 client ticks with one server
        // tick each, or a single client tick with 60.
        client.Run(Respawn / serverTicks, static (_, _) => { });
        client.ServerTicks = 1;
        client.Run(5, static (_, _) => { });
        // Measuring starts after five more ticks, so that the player is walking again. The
        // callbacks since the death are empty, so the movement can only come from the stick held
        // before it.
        var start = player.ServerPosition;
        client.Run(20, static (_, _) => { });
        Assert.Equal(20 * WalkPerTick, player.ServerPosition.x - start.x, 0.05f);
        // The allowed lead grows with the delay: (0 + 2.1) * 0.3 = 0.63 units without delay, and
        // (3 + 2.1) * 0.3 = 1.53 units with 300 ms.
        Assert.InRange((client.ViewPosition - player.ServerPosition).magnitude, 0f, (delayMs / TickMs + 2.1f) * WalkPerTick);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void RespawnedPlayersMoveWithoutJumps(int delayMs)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        using var client = new TestClient(match, delayMs, 0f);
        var player = match.Players[0];
        client.Run(50, static (input, _) => input.SetWalkRawAxis(Vector2.right));
        player.ImpactHealth(-player.Health, null);
        // With a delay of 300 ms the client still believes the player alive for some ticks.
        // Without this run the loop below could end before the client has heard of the death.
        client.Run(20, static (_, _) => { });
        while (!client.IsAlive)
            client.Run(1, static (_, _) => { });
        for (var tick = 0; tick < 15; tick++)
        {
            // Read before the step, because the step moves Body on. The view after the step must
            // be where Body was.
            var body = client.Body;
            client.Run(1, static (_, _) => { });
            Assert.InRange((client.ViewPosition - body).magnitude, 0f, 0.01f);
        }
    }

    public static TheoryData<int> Characters => [.. Enumerable.Range(1, TestGame.CharacterCount)];

    /// <summary>
    /// Uses all perks and weapons, among enemies and bots. Whatever happens to the player, both sides must end at the same position.
    /// </summary>
    [Theory]
    [MemberData(nameof(Characters))]
    public void BothSidesHaveTheSamePositionWhenThePlayerHasStopped(int character)
    {
        // Collecting starts before the match exists, and the list is checked after the last round.
        var errors = MatchLog.CollectErrors();
        // The player with i = 0 gets the tested character, and the following ones get the next
        // numbers. After CharacterCount the numbers go on with 1, so the result stays between 1
        // and CharacterCount.
        using var match = new TestMatch(
            GameModeCode.DevMode, players: 1, bots: 5, location: TestGame.Location, character: i => (i + character - 1) % TestGame.CharacterCount + 1);
        using var client = new TestClient(match, 300, 0.05f);
        client.Run(30, static (_, _) => { });
        // The character is also the seed, so a failing case can be repeated with the same sticks.
        var (rnd, player) = (new Rnd(character), match.Players[0]);
        for (var round = 0; round < 8; round++)
        {
            // The intervals of 9, 7, 30 and 20 ticks differ, so walking, shooting, rage and perks
            // overlap in changing combinations. The aim changes in every tick.
            client.Run(80, (input, tick) =>
            {
                if (tick % 9 == 0)
                    input.SetWalkRawAxis(rnd.InsideRect(new Rect(-1f, -1f, 2f, 2f)));
                if (tick % 7 == 0)
                    input.SetMainWeaponAxisState(rnd.GetAny([InputAxisState.None, InputAxisState.AutoShootHold, InputAxisState.ManualShoot]));
                if (tick % 30 == 10)
                    input.SetRageWeaponAxisState(InputAxisState.AutoShoot);
                if (tick % 20 == 0)
                    input.SetPerkAxisState(rnd.GetAny([InputAxisState.ManualShoot, InputAxisState.AutoShoot]));
                input.SetMainWeaponRawAxis(rnd.InsideRect(new Rect(-0.7f, -0.7f, 1.4f, 1.4f)));
                input.SetPerkRawAxis(rnd.InsideRect(new Rect(-0.7f, -0.7f, 1.4f, 1.4f)));
            });
            // Waits for 15 calm ticks in a row. Death or blocked movement sets the count back to
            // 0, because the player may still be moved or respawn, and the positions would then
            // differ by the delay alone.
            for (var calm = 0; calm < 15; calm = player.IsDead || player.IsBlocked(Capabilities.Movement) ? 0 : calm + 1)
            {
                client.Run(1, static (input, _) =>
                {
                    input.SetWalkRawAxis(Vector2.zero);
                    input.SetMainWeaponAxisState(InputAxisState.None);
                });
            }
            Assert.True(
                (player.ServerPosition - client.ViewPosition).magnitude < 0.02f,
                $"round {round}: {player.ServerPosition} on the server, {client.ViewPosition} on the client");
        }
        Assert.True(errors.IsEmpty, string.Join('\n', errors.Take(3)));
    }

    /// <summary>If the server left an attack out, its player would see the shot, but nobody else would.</summary>
    [Theory]
    [InlineData(TestGame.BurstWeapon, 3, 0, 0f)]
    [InlineData(TestGame.BurstWeapon, 3, 300, 0.05f)]
    [InlineData(TestGame.SteadyWeapon, 1, 0, 0f)]
    [InlineData(TestGame.SteadyWeapon, 1, 300, 0.05f)]
    [InlineData(TestGame.AimedWeapon, 1, 0, 0f)]
    [InlineData(TestGame.AimedWeapon, 1, 300, 0.05f)]
    public void TheServerPerformsEveryPredictedAttack(int weaponDefId, int shotsPerAttack, int delayMs, float lateShare)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, mainWeapon: weaponDefId);
        using var client = new TestClient(match, delayMs, lateShare);
        client.Run(60, static (_, _) => { });
        var rnd = new Rnd(3);
        // From tick 550 on the weapon is only released. The last 50 ticks give begun bursts and
        // delayed messages time to reach the server, or attacks would be counted without their
        // shots.
        var (attacks, shots) = CountAttacks(match, client, 600, (input, tick) =>
        {
            if (rnd.Value < 0.1f)
            {
                input.SetMainWeaponAxisState(
                    tick < 550
                        ? rnd.GetAny([InputAxisState.None, InputAxisState.AutoShootHold, InputAxisState.ManualShootHold])
                        : InputAxisState.None);
            }
        });
        // Guards against an empty success, as 0 attacks and 0 shots would also be equal. For the
        // burst weapon, 21 attacks have to give 63 shots.
        Assert.True(attacks > 20, $"{attacks}");
        Assert.Equal(attacks * shotsPerAttack, shots);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(300, 1)]
    [InlineData(0, Respawn)]
    public void RespawnedPlayersHaveAFullClip(int delayMs, int serverTicks)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, mainWeapon: TestGame.SlowClipWeapon);
        using var client = new TestClient(match, delayMs, 0f);
        client.Run(60, static (_, _) => { });
        var player = match.Players[0];
        for (var life = 0; life < 2; life++)
        {
            var (attacks, shots) = CountAttacks(match, client, 60, static (input, _) => input.SetMainWeaponAxisState(InputAxisState.AutoShootHold));
            // Both lives must give the same two attacks and two shots. If the clip were not
            // refilled on either side, the second life would differ from the first.
            Assert.Equal((2, 2), (attacks, shots));
            // Releases the stick before the death, so that the new life does not begin with
            // shooting before CountAttacks counts again.
            client.Run(1, static (input, _) => input.SetMainWeaponAxisState(InputAxisState.None));
            player.ImpactHealth(-player.Health, null);
            client.ServerTicks = serverTicks;
            client.Run(Respawn / serverTicks, static (_, _) => { });
            client.ServerTicks = 1;
        }
    }

    [Fact]
    public void ShotsOfAClientKillEnemiesOnTheServer()
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 1, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] },
            location: TestGame.Location);
        using var client = new TestClient(match, 100, 0f);
        client.Run(900, (input, _) =>
        {
            // The negated position points from the player to the origin, so the player walks
            // towards the middle of the coordinates, wherever it started.
            input.SetWalkRawAxis(-match.Players[0].Position);
            input.SetMainWeaponAxisState(InputAxisState.AutoShootHold);
        });
        Assert.True(match.Match.Mode.GameActivityCounter.GetActiveCountersByNetId(match.Players[0].PlayerNetId).ZombiesKilled > 0);
    }

    /// <summary>Returns the number of attacks that the client shows, and of shots that the server fires.</summary>
    private static (int Attacks, int Shots) CountAttacks(TestMatch match, TestClient client, int ticks, Action<InputManagerEntity, int> play)
    {
        var attacks = 0;
        var shots = 0;
        // Events from before the call are left out, so each call counts only its own ticks.
        var lastEvent = match.Match.Core.Dispatcher.LastEventIdx;
        // Looked up anew in each call, because the events are matched by the node id of this
        // weapon.
        var weapon = match.Players[0].Profile!.RageModel!.MainWeapon!;
        for (var tick = 0; tick < ticks; tick++)
        {
            client.Run(1, (input, _) =>
            {
                // Read before play changes the input, so it belongs to the step that has just been
                // made.
                if (client.HasShot)
                    attacks++;
                play(input, tick);
                // Set after play, so the aim is up in every tick, whatever play does.
                input.SetMainWeaponRawAxis(Vector2.up);
            });
            var changes = match.Match.Core.Dispatcher.GetEventsSince(lastEvent).OfType<FieldChangedNetEvent<WeaponServerStates>>();
            // Other weapons and other states send the same event type. Only a change to Shoot by
            // this player's weapon is a shot.
            shots += changes.Count(change => change.SenderNodeId == weapon.Node.Id && change.NewValue == WeaponServerStates.Shoot);
            // Moves the mark past the events just read. Without this, a shot would be counted
            // again in each later tick.
            lastEvent = match.Match.Core.Dispatcher.LastEventIdx;
        }
        return (attacks, shots);
    }
}
