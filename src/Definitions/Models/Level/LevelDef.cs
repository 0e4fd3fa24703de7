using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>The fixed level of an arena, shared by all locations with the same static id.</summary>
[ProtoRecord]
public partial class LevelDef
{
    /// <summary>Static location id.</summary>
    public int Id;

    /// <summary>Left, bottom, width and height of the arena. It doesn't stop players: that takes obstacles at its edges.</summary>
    [Range(-100, 100)] public Rect Rect;

    public List<ObjectOnLevel> Objects;

    /// <summary>In pixels.</summary>
    [Range(0, 100000)] public Vector2 HugeBackgroundOriginalSize;

    [ProtoRecord]
    public partial class ObjectOnLevel
    {
        public ObjectType Type;

        /// <summary>The drawing of a decoration, in pictures/arenas/obstacles. Obstacles use the one in their definition.</summary>
        public string? DefName;

        /// <summary>The definition of an obstacle.</summary>
        public int DefId;

        [Range(-100, 100)] public Vector2 Position;

        /// <summary>In degrees, counter-clockwise.</summary>
        public float Rotation;

        /// <summary>The factors for the width and height, before the rotation.</summary>
        [Range(0, 100)] public Vector2 Scale;

        /// <summary>Decorations with a higher number cover others. Not used for obstacles.</summary>
        public int OrderInLayer;
    }

    public enum ObjectType
    {
        Unknown = 0,
        Obstacle = 1,
        Decor = 2,
    }
}
