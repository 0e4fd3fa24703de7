using Game.Common.Base;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A definition with a polygon as its body, in local coordinates.</summary>
public interface IPolygonCollider
{
    Polygon Polygon { get; set; }
}

/// <summary>A definition with a circle as its body.</summary>
public interface ICircleCollider
{
    float ColliderRadius { get; set; }
}

/// <summary>A definition with a pivot, as a fraction of its picture's size.</summary>
public interface IObjectWithPivot
{
    Vector2 Pivot { get; set; }
}
