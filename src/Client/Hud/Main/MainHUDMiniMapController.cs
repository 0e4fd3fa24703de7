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

/// <summary>Renders the marks on the minimap, with a camera above the whole arena.</summary>
public sealed class MainHUDMiniMapController(IRoomIdentity roomIdentity) : IMainHUDMiniMapController
{
    private const int Side = 256;
    private const int MinimapLayer = 8;

    /// <summary>Renders after the interface, which shows the previous picture and so doesn't have to wait for the new one.</summary>
    private const float Depth = 1000f;

    /// <summary>How much narrower the map is than the ground, in units.</summary>
    private const float MapMargin = 6.5f;

    private const float DefaultPixelsPerUnit = 280f;

    private Camera? _camera;
    private RenderTexture? _picture;

    public Texture StartCapturing()
    {
        StopCapturing();
        _picture = new RenderTexture(Side, Side);
        _camera = new SceneObject("TextureCamera").AddComponent<Camera>();
        _camera.Clear = CameraClear.Color;
        _camera.BackgroundColor = default;
        _camera.Depth = Depth;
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

    /// <summary>Returns the width of the map. Its height is the same, since maps are square and arenas are wider than high.</summary>
    private float GetWidth()
    {
        var ground = BaseDataFacade.Instance.Location.GetLevelDef(roomIdentity.Id).HugeBackgroundOriginalSize;
        var pixelsPerUnit = BaseDataFacade.Instance.CommonSettings?.SpritePixelsPerUnit ?? DefaultPixelsPerUnit;
        return Math.Max(ground.x / pixelsPerUnit - MapMargin, 1f);
    }

    /// <summary>Lets the camera render at intervals. Nothing moves far in between on such a small picture.</summary>
    private sealed class Shutter : Component
    {
        private const float Interval = 0.05f;

        private float _next;

        public Camera? Camera { get; set; }

        protected override void LateUpdate()
        {
            Camera!.Enabled = Time.UnscaledNow >= _next;
            if (Camera.Enabled)
                _next = Time.UnscaledNow + Interval;
        }
    }
}
