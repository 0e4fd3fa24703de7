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
    private const int Side = 256;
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
        _picture = new RenderTexture(Side, Side);
        _camera = new SceneObject("TextureCamera").AddComponent<Camera>();
        (_camera.Clear, _camera.BackgroundColor, _camera.Depth) = (CameraClear.Color, default, Depth);
        _camera.CullingMask = 1 << MinimapLayer;
        _camera.TargetTexture = _picture;
        _camera.OrthographicSize = GetWidth() / 2f;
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

    /// <summary>Maps are drawn square, and arenas are wider than high.</summary>
    private float GetWidth()
    {
        var ground = BaseDataFacade.Instance.Location.GetLevelDef(roomIdentity.Id).HugeBackgroundOriginalSize;
        var pixelsPerUnit = BaseDataFacade.Instance.CommonSettings?.SpritePixelsPerUnit ?? DefaultPixelsPerUnit;
        return Math.Max(ground.x / pixelsPerUnit - AroundMap, 1f);
    }

    /// <summary>Lets the camera take twenty pictures a second: on so small a map nobody gets far in between.</summary>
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
