using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Fight.Actors;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using Screens.Resources;

namespace KrobleView.MatchView;

/// <summary>Shows an obstacle as a sprite.</summary>
public sealed partial class ObstacleView : View<Obstacle>, IPoolable<ObstacleView>, ICover
{
    private SpriteRenderer _spriteRenderer = null!;
    private SortingGroup _sortingGroup = null!;

    /// <summary>The definition with the graphics. Must be set before the view starts.</summary>
    [Authored(false)]
    public ObstacleDef ObstacleDef { get; set; } = null!;

    [Tracked, Authored(false)] public partial ModelPool<ObstacleView>? Pool { get; set; }

    public Renderer Renderer => _spriteRenderer;

    public override void OnStart()
    {
        base.OnStart();
        var picture = new SpriteInfo(Resources.GetSceneObstaclesAtlasId(RoomIdentity.LocationId), ObstacleDef.Name);
        _spriteRenderer = GraphicManager.AttachSprite(Resources, SceneObject, picture, ObstacleDef.Pivot.ToVellum());
        Graphics = _spriteRenderer.Transform;
        _sortingGroup = SceneObject.SetLayer(SortingLayer.Main, 0);
    }

    /// <summary>Shows an obstacle. Called after the view has started.</summary>
    public void SetModel(Obstacle obstacle)
    {
        Model = obstacle;
        var scale = obstacle.Scale.ToVellum();
        if (_spriteRenderer.DrawMode == SpriteDrawMode.Tiled)
            (_spriteRenderer.Size, scale) = (scale, Vector2.One);
        Transform.LocalAngle = obstacle.Rotation;
        Transform.LocalScale = new Vector3(scale, 1f);
        Transform.LocalPosition = new Vector3(obstacle.Position.ToVellum(), 0f);
        // Sorted by the far edge, so that the obstacle covers only those who are behind it, not those beside it.
        _sortingGroup.SortingRise = ObstacleDef.Polygon.Points.Max(corner => Game.Common.Base.Vector2.Rotate(corner * obstacle.Scale, obstacle.Rotation).y);
    }

    public void OnReturningToGame() => SceneObject.SetActive(true);

    public void OnReturningToPool() => SceneObject.SetActive(false);
}
