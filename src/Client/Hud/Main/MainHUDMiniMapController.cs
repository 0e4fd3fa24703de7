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

    /// <summary>After the interface, which shows the picture of before: it would have to wait for a new one.</summary>
    private const float Depth = 1000f;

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
        _camera.SceneObject.AddComponent<Shutter>().Camera = _camera;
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

    /// <summary>On so small a picture nobody gets far between two.</summary>
    private sealed class Shutter : Component
    {
        private const float Pause = 0.05f;

        private float _next;

        public Camera? Camera { get; set; }

        protected override void LateUpdate()
        {
            Camera!.Enabled = Time.UnscaledNow >= _next;
            if (Camera.Enabled)
                _next = Time.UnscaledNow + Pause;
        }
    }
}
