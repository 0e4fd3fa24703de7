using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A puddle that enemies, perks or weapons leave on the floor.</summary>
[ProtoRecord]
public partial class TrapDef : IPolygonCollider, IObjectWithPivot
{
    public int Id;

    /// <summary>Perks and enemies find their trap by this name.</summary>
    public string Name;

    /// <summary>The pause between two hits. The first contact only starts the timer.</summary>
    public int UseDelayMs;

    public int DamagePerRound;

    [Range(-20, 20)] public Polygon Polygon { get; set; } = new([new(1f, 1f), new(1f, -1f), new(-1f, -1f), new(-1f, 1f)]);

    public Vector2 Pivot { get; set; }

    /// <summary>In ticks. With 0, the trap stays until the match removes it.</summary>
    public int Lifetime;

    /// <summary>The size to which the polygon is scaled.</summary>
    [Range(0, 20)] public Vector2 Size;

    public bool IsSkeltaView;
}
