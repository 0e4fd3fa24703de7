using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A harmful zone that perks and enemies leave on the floor.</summary>
[ProtoRecord]
public partial class TrapDef : IPolygonCollider, IObjectWithPivot
{
    public int Id;

    /// <summary>Perks and enemy kinds pick their trap by this name.</summary>
    public string Name;

    /// <summary>Pause between two hits; the first contact only starts the count.</summary>
    public int UseDelayMs;

    public int DamagePerRound;

    [Range(-20, 20)] public Polygon Polygon { get; set; } = new([new(1f, 1f), new(1f, -1f), new(-1f, -1f), new(-1f, 1f)]);

    public Vector2 Pivot { get; set; }

    /// <summary>Ticks; without one the trap stays until the match removes it.</summary>
    public int Lifetime;

    /// <summary>The outline is stretched to this extent.</summary>
    [Range(0, 20)] public Vector2 Size;

    public bool IsSkeltaView;
}
