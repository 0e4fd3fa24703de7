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

    [Range(-20, 20)] public Polygon Polygon { get; set; } = Polygon.NewBox(1f);

    public Vector2 Pivot;
}
