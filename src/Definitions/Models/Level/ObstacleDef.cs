using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

[ProtoRecord]
public partial class ObstacleDef : IPolygonCollider
{
    public int Id;

    /// <summary>The sprite. An obstacle with "_GB" in its name is invisible.</summary>
    public string Name;

    /// <summary>The outline that blocks the way, relative to the position. It must be convex and clockwise.</summary>
    [Range(-20, 20)] public Polygon Polygon { get; set; } = Polygon.NewBox(1f);

    /// <summary>[0.5, 0.5] places the origin of the drawing at the obstacle's position.</summary>
    public Vector2 Pivot;
}
