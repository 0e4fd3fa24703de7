/*
 * Adds a lifetime, kill credit for the creator and a point test to the common wall.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.PhysicSystem;

namespace Game.Server.Fight.Actors.InteractiveObjects;

[ServerSyncedEntity(EntityTypeCode.Wall)]
public sealed partial class Wall : WallCommon, ISteppable, IKillAssistance<Wall>
{
    public byte CreatorProfileId { get; set; }

    /// <summary>The lifetime in ticks.</summary>
    public int Lifetime { get; set; }

    public Wall KillAssistReason => this;

    public byte GetKillAssistNetId(byte victimNetId) => CreatorProfileId;

    /// <summary>Whether the point is inside the ring.</summary>
    public bool ContainsPoint(Vector2 point)
    {
        // Dividing each axis by its own radius turns the ellipse into a unit circle. With a radius
        // of 2 and a coefficient of 0.5, an offset of (1, 0.5) becomes (0.5, 0.5), whose squared
        // length 0.5 is inside.
        var offset = (point - Position) / new Vector2(Radius, Radius * ArenaOutlines.IsometricCoefficient);
        return offset.SqrMagnitude() < 1f;
    }

    public override void OnStart()
    {
        TickTimer.Start(Lifetime);
        base.OnStart();
    }

    public void Step()
    {
        if (TickTimer.IsFinished)
            this.DestroySelf();
    }
}
