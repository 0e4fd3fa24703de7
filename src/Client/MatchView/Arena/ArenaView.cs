/*
 * Builds the scenery of an arena once, when the view starts, from the level definition of the
 * room. The ground comes first because the surroundings and the fog are created from it, and the
 * decorations follow. It also creates the pools for pickup effects and bullet explosions, and
 * OnFinish clears these and destroys the ground and the fog.
 */
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Fight;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using Game.Common.Helpers;
using KrobleView.MatchView.Effects;
using Screens.Resources;

namespace KrobleView.MatchView;

/// <summary>The ground of an arena, the fog around it, and its decorations.</summary>
public sealed partial class ArenaView : View<Arena>, ISingleton
{
    /// <summary>
    /// Used only if the common settings are missing.
    /// </summary>
    private const float DefaultPixelsPerUnit = 280f;
    private const int FogOrder = 10;

    // The ground is below everything else on the lowest layer.
    private const int GroundOrder = short.MinValue;

    /// <summary>
    /// Parented to the game root rather than to this view, so OnFinish has to destroy it
    /// explicitly.
    /// </summary>
    private MeshRenderer? _hugeBack;
    private SceneObject? _shadowBack;

    [Tracked, Authored(false)] public partial ModelPool<PickupEffectView>? PickupEffectPool { get; private set; }

    [Tracked, Authored(false)] public partial ModelPool<BulletExplosionView>? BulletExplosionPool { get; private set; }

    public override void OnStart()
    {
        base.OnStart();
        var level = BaseDataFacade.Instance.Location.GetLevelDef(RoomIdentity.Id);
        var pixelsPerUnit = BaseDataFacade.Instance.CommonSettings?.SpritePixelsPerUnit ?? DefaultPixelsPerUnit;
        _hugeBack = GraphicManager.CreateHugeBackground(
            ViewManager.GameRoot,
            Resources.Get<Texture2D>(Resources.GetSceneHugeBackId(RoomIdentity.LocationId)),
            level.HugeBackgroundOriginalSize.ToVellum(),
            pixelsPerUnit);
        _hugeBack.SortingOrder = GroundOrder;
        var surroundings = GraphicManager.CreateSurroundings(_hugeBack, new Rect(level.Rect.x, level.Rect.y, level.Rect.width, level.Rect.height));
        (surroundings.SortingLayerName, surroundings.SortingOrder) = (LayerNames.Get(SortingLayer.Traps), SortingExtensions.Fence);
        _shadowBack = GraphicManager.CreateBorderFog(_hugeBack, Resources.Get<SceneObject>("prefabs_scenes_common_borderfog"));
        _shadowBack.SetLayer(SortingLayer.VfxPremultiply, FogOrder);
        CreateDecalsAndDecors(level);
        PickupEffectPool = this.Create<ModelPool<PickupEffectView>>();
        BulletExplosionPool = this.Create<ModelPool<BulletExplosionView>>();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        // The null checks here let the view finish even if OnStart didn't get as far as creating
        // everything.
        PickupEffectPool?.Cleanup();
        BulletExplosionPool?.Cleanup();
        _hugeBack?.SceneObject.Destroy();
        _shadowBack?.Destroy();
    }

    private void CreateDecalsAndDecors(LevelDef level)
    {
        // A level without an object list simply gets no decorations, and objects of other types
        // are skipped.
        foreach (var item in level.Objects ?? [])
        {
            if (item.Type == LevelDef.ObjectType.Decor)
                CreateDecor(item);
        }
    }

    private void CreateDecor(LevelDef.ObjectOnLevel item)
    {
        var decor = new SceneObject("Decor");
        // Only the location part of the decoded room id is needed, to pick the atlas that holds
        // the sprite.
        var (location, _) = LocationIdHelper.DecodeLocationId(RoomIdentity.Id);
        var renderer = GraphicManager.AttachSprite(Resources, decor, new SpriteInfo(Resources.GetSceneObstaclesAtlasId(location), item.DefName!));
        (renderer.SortingLayerName, renderer.SortingOrder) = (SortingLayers.Default, item.OrderInLayer);
        var scale = item.Scale.ToVellum();
        // A tiled sprite takes the scale as its size, so that its picture repeats instead of
        // stretching. A scale of (3, 2) becomes a size of (3, 2) with a transform scale of (1, 1).
        if (renderer.DrawMode == SpriteDrawMode.Tiled)
            (renderer.Size, scale) = (scale, Vector2.One);
        // The level's position, scale and rotation are applied as local values, so they are
        // relative to this view.
        decor.Transform.SetParent(Transform, keepWorld: false);
        decor.Transform.LocalPosition = new Vector3(item.Position.ToVellum(), 0f);
        decor.Transform.LocalScale = new Vector3(scale, 1f);
        decor.Transform.LocalAngle = item.Rotation;
    }
}
