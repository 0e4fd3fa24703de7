/*
 * Checks how displayed bullets follow the server's bullets between ticks, and when they let go of
 * them. Fire creates an active server bullet, and Draw creates its displayed counterpart and adds
 * it to the shared processor. The tests then move or deactivate the server bullet by hand and call
 * OnUpdate for the frames. ServerBullet turning null is the sign that a displayed bullet was
 * released.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

namespace Fight.Tests.Bullets;

/// <summary>Displays bullets that fly 1 unit per tick, with ten rendered frames per tick.</summary>
public class ClientBulletTests
{
    /// <summary>
    /// A frame of 0.01 at speed 10 moves a bullet by 0.1, so ten frames cover the 1 unit of a tick.
    /// </summary>
    private const float Frame = 0.01f;
    private const float Speed = 10f;

    private readonly TestCore _core = new();
    private readonly Definitions _definitions = new();
    private readonly ClientStraightforwardBulletProcessor _processor = new();

    [Fact]
    public void DisplayedBulletsMoveInEveryFrameAndStayNearTheServerBullet()
    {
        var real = Fire();
        var drawn = Draw(real);
        var last = drawn.VisualPosition.x;
        for (var tick = 1; tick <= 5; tick++)
        {
            for (var frame = 0; frame < 10; frame++)
            {
                _processor.OnUpdate(Frame);
                // The usual step is 0.1; the bounds leave room for catching up or slowing down,
                // but not for a standstill or a jump.
                Assert.InRange(drawn.VisualPosition.x - last, 0.05f, 0.21f);
                last = drawn.VisualPosition.x;
            }
            // The server position changes only after the ten frames, so during tick 5 the
            // displayed bullet still follows position 4.
            real.Position = new Vector2(tick, 0f);
        }
        Assert.InRange(last, 3.8f, 5.1f);

        // After a late update, the displayed bullet jumps to a point slightly behind the new position.
        real.Position = new Vector2(9f, 0f);
        _processor.OnUpdate(Frame);
        // 1.2 behind the new position, plus this frame's step of 0.1, gives 7.9.
        Assert.Equal(9f - 1.2f + 0.1f, drawn.VisualPosition.x, 0.001f);
    }

    [Fact]
    public void DisplayedBulletsEndWithTheirFlightEvenIfTheServerBulletIsReused()
    {
        var real = Fire();
        var drawn = Draw(real);
        real.Position = new Vector2(1f, 0f);
        real.IsActive = false;

        // The same server object starts a second flight elsewhere while the first is still being
        // displayed.
        real.Position = real.StartPosition = new Vector2(-50f, 0f);
        real.IsActive = true;
        var next = Draw(real);
        real.ServerExplode.Call(new Vector2(-49f, 0f));
        for (var frame = 0; frame < 15; frame++)
        {
            _processor.OnUpdate(Frame);
            // Until its release, the first displayed bullet must stay near its path from 0 to 1
            // and not follow the object to -50.
            Assert.True(drawn.ServerBullet is null || drawn.VisualPosition.x is >= 0f and <= 1.2f, $"drawn at {drawn.VisualPosition}");
        }
        Assert.Null(drawn.ServerBullet);
        Assert.True(next.IsActive);
        // Besides the server bullet's own signal, exactly one must have been sent by another node.
        Assert.Single(_core.Core.Dispatcher.GetEventsSince(-1).OfType<SignalNetEvent<Vector2>>(), signal => signal.SenderNodeId != real.Node.Id);
    }

    [Fact]
    public void OnlyOneFinishedBulletIsReleasedPerFrameAndOlderOnesWait()
    {
        ServerStraightforwardBullet[] real = [Fire(), Fire(), Fire()];
        var drawn = Array.ConvertAll(real, Draw);
        _processor.OnUpdate(0.3f);
        real[1].IsActive = real[2].IsActive = false;
        _processor.OnUpdate(0.3f);

        real[0].Position = new Vector2(3f, 0f);
        var drawnPosition = drawn[0].VisualPosition;
        _processor.OnUpdate(Frame);
        // Of the two finished bullets, the one added last goes first.
        Assert.Equal([false, false, true], Array.ConvertAll(drawn, static bullet => bullet.ServerBullet is null));
        // In a frame with a release, the bullet added earlier isn't moved, even though its server
        // bullet is now at 3.
        Assert.Equal(drawnPosition, drawn[0].VisualPosition);
        _processor.OnUpdate(Frame);
        Assert.Equal([false, true, true], Array.ConvertAll(drawn, static bullet => bullet.ServerBullet is null));
        _processor.OnUpdate(Frame);
        Assert.NotEqual(drawnPosition, drawn[0].VisualPosition);
    }

    [Fact]
    public void ThrownBulletsAreDisplayedForTheirWholeFlight()
    {
        var real = _core.Core.GameNodeFactory.Create<ServerBallisticBullet>(new ServerBallisticBulletDescriptor([], 1, 1, 1, 0.5f))!;
        var processor = new ClientBallisticBulletProcessor();
        var drawn = _core.Core.GameNodeFactory.Create<ClientBallisticBullet>(
            new CommonClientBulletDescriptor<ServerBallisticBullet>(_definitions, _definitions) { ServerBullet = real })!;
        processor.AddBullet(drawn);
        processor.OnUpdate(0.25f);
        Assert.Equal(0.5f, drawn.OnCurvePosition);
        // The server bullet ends halfway through the flight time of 0.5, but the displayed one
        // goes on to the end of the curve.
        real.IsActive = false;
        processor.OnUpdate(0.25f);
        Assert.NotNull(drawn.ServerBullet);
        processor.OnUpdate(0.25f);
        processor.OnUpdate(0.25f);
        Assert.Null(drawn.ServerBullet);
    }

    private ServerStraightforwardBullet Fire()
    {
        var real = _core.Core.GameNodeFactory.Create<ServerStraightforwardBullet>(null)!;
        real.Velocity = new Vector2(Speed, 0f);
        real.IsActive = true;
        return real;
    }

    private ClientStraightforwardBullet Draw(ServerStraightforwardBullet real)
    {
        var descriptor = new CommonClientBulletDescriptor<ServerStraightforwardBullet>(_definitions, _definitions) { ServerBullet = real };
        var drawn = _core.Core.GameNodeFactory.Create<ClientStraightforwardBullet>(descriptor)!;
        _processor.AddBullet(drawn);
        return drawn;
    }

    private sealed class Definitions : IBulletDefHolder, IWeaponDefHolder
    {
        public WeaponDef.BulletInfo GetBulletDefByWeaponId(int weaponId) => new();

        public WeaponSkinDef.BulletSkinInfo GetBulletSkinDefByWeaponSkinId(int weaponSkinId) => new();

        public WeaponDef GetWeaponDefById(int weaponId) => new();
    }
}
