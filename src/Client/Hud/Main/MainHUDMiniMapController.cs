using System.Numerics;
using Client.App;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Common.Definitions;

namespace Client.Hud.Main;

public interface IMainHUDMiniMapController
{
    Texture StartCapturing();

    void StopCapturing();
}

/// <summary>Takes the picture of all that is marked on the small map, from above the whole arena.</summary>
public sealed class MainHUDMiniMapController(IRoomIdentity roomIdentity) : IMainHUDMiniMapController
{
    private const int Width = 256;
    private const int MinimapLayer = 8;

    /// <summary>Before everything that is seen itself.</summary>
    private const float Depth = -100f;

    /// <summary>The map shows so much less than the ground, on both sides together.</summary>
    private const float AroundMap = 6.5f;

    private const float DefaultPixelsPerUnit = 280f;

    private Camera? _camera;
    private RenderTexture? _picture;

    public Texture StartCapturing()
    {
        StopCapturing();
        var area = GetArea();
        _picture = new RenderTexture(Width, (int)(Width * area.Y / area.X));
        _camera = new SceneObject("TextureCamera").AddComponent<Camera>();
        (_camera.Clear, _camera.BackgroundColor, _camera.Depth) = (CameraClear.Color, default, Depth);
        _camera.CullingMask = 1 << MinimapLayer;
        _camera.TargetTexture = _picture;
        _camera.OrthographicSize = area.Y / 2f;
        return _picture;
    }

    public void StopCapturing()
    {
        if (_camera.IsAlive())
            _camera!.SceneObject.DestroyNow();
        _picture?.Dispose();
        (_camera, _picture) = (null, null);
    }

    /// <summary>Maps are drawn square; above and below the arena there is nothing to see on them.</summary>
    public Sprite Cut(Texture2D map)
    {
        ArgumentNullException.ThrowIfNull(map);
        var area = GetArea();
        var height = Math.Min(map.Width * area.Y / area.X, map.Height);
        return new Sprite(map.Name, map, new Rect(0f, (map.Height - height) / 2f, map.Width, height), new Vector2(0.5f));
    }

    private Vector2 GetArea()
    {
        var ground = BaseDataFacade.Instance.Location.GetLevelDef(roomIdentity.Id).HugeBackgroundOriginalSize;
        var pixelsPerUnit = BaseDataFacade.Instance.CommonSettings?.SpritePixelsPerUnit ?? DefaultPixelsPerUnit;
        return Vector2.Max(new Vector2(ground.x, ground.y) / pixelsPerUnit - new Vector2(AroundMap), Vector2.One);
    }
}
