using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>The fixed shape of an arena, shared by all locations of one static location id.</summary>
[ProtoRecord]
public partial class LevelDef
{
    /// <summary>Static location id.</summary>
    public int Id;

    [Range(-100, 100)] public Rect Rect;
    public List<ObjectOnLevel> Objects;

    /// <summary>Pixels.</summary>
    [Range(0, 100000)] public Vector2 HugeBackgroundOriginalSize;

    [ProtoRecord]
    public partial class ObjectOnLevel
    {
        public ObjectType Type;

        /// <summary>The sprite of a decor; an obstacle takes its picture from its definition.</summary>
        public string? DefName;

        /// <summary>The definition of an obstacle.</summary>
        public int DefId;

        [Range(-100, 100)] public Vector2 Position;

        /// <summary>Degrees, counter-clockwise.</summary>
        public float Rotation;

        /// <summary>A negative factor mirrors along its axis.</summary>
        [Range(0, 100)] public Vector2 Scale;

        public int OrderInLayer;
    }

    public enum ObjectType
    {
        Unknown = 0,
        Obstacle = 1,
        Decor = 2,
    }
}
