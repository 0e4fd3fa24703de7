using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

[ProtoRecord]
public partial class ObstacleDef : IPolygonCollider
{
    public int Id;

    /// <summary>The sprite; a name with "_GB" in it blocks without being drawn.</summary>
    public string Name;

    [Range(-20, 20)] public Polygon Polygon { get; set; } = Polygon.NewBox(1f);

    public Vector2 Pivot;
}
