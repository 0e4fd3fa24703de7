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

/// <summary>A picture that stands in the way.</summary>
public sealed partial class ObstacleView : View<Obstacle>, IPoolable<ObstacleView>
{
    private SpriteRenderer _spriteRenderer = null!;

    /// <summary>What it looks like, for good.</summary>
    [Authored(false)]
    public ObstacleDef ObstacleDef { get; set; } = null!;

    [Tracked, Authored(false)] public partial ModelPool<ObstacleView>? Pool { get; set; }

    public override void OnStart()
    {
        base.OnStart();
        var picture = new SpriteInfo(Resources.GetSceneObstaclesAtlasId(RoomIdentity.LocationId), ObstacleDef.Name);
        _spriteRenderer = GraphicManager.AttachSprite(Resources, SceneObject, picture, ObstacleDef.Pivot.ToVellum());
        Graphics = _spriteRenderer.Transform;
        SceneObject.SetLayer(SortingLayer.Main, 0);
    }

    /// <summary>Once it has started.</summary>
    public void SetModel(Obstacle obstacle)
    {
        Model = obstacle;
        var scale = obstacle.Scale.ToVellum();
        if (_spriteRenderer.DrawMode == SpriteDrawMode.Tiled)
            (_spriteRenderer.Size, scale) = (scale, Vector2.One);
        Transform.LocalAngle = obstacle.Rotation;
        Transform.LocalScale = new Vector3(scale, 1f);
        Transform.LocalPosition = new Vector3(obstacle.Position.ToVellum(), 0f);
    }

    public void OnReturningToGame() => SceneObject.SetActive(true);

    public void OnReturningToPool() => SceneObject.SetActive(false);
}
