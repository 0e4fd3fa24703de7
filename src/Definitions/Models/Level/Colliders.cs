using Game.Common.Base;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A definition whose body in the arena is an outline in its own frame.</summary>
public interface IPolygonCollider
{
    Polygon Polygon { get; set; }
}

/// <summary>A definition whose body in the arena is round.</summary>
public interface ICircleCollider
{
    float ColliderRadius { get; set; }
}

/// <summary>A definition whose picture hangs on a pivot, a fraction of the picture's size.</summary>
public interface IObjectWithPivot
{
    Vector2 Pivot { get; set; }
}
