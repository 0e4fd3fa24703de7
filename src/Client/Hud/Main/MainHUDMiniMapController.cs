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
    private const int Size = 256;
    private const int MinimapLayer = 8;

    /// <summary>Before everything that is seen itself.</summary>
    private const float Depth = -100f;

    /// <summary>The drawing of the map shows so much less than the ground, on both sides together.</summary>
    private const float AroundMap = 6.5f;

    private const float DefaultPixelsPerUnit = 280f;

    private Camera? _camera;
    private RenderTexture? _picture;

    public Texture StartCapturing()
    {
        StopCapturing();
        _picture = new RenderTexture(Size, Size);
        _camera = new SceneObject("TextureCamera").AddComponent<Camera>();
        (_camera.Clear, _camera.BackgroundColor, _camera.Depth) = (CameraClear.Color, default, Depth);
        _camera.CullingMask = 1 << MinimapLayer;
        _camera.TargetTexture = _picture;
        _camera.OrthographicSize = GetHeight() / 2f;
        return _picture;
    }

    public void StopCapturing()
    {
        if (_camera.IsAlive())
            _camera!.SceneObject.DestroyNow();
        _picture?.Dispose();
        (_camera, _picture) = (null, null);
    }

    private float GetHeight()
    {
        var level = BaseDataFacade.Instance.Location.GetLevelDef(roomIdentity.Id);
        var pixelsPerUnit = BaseDataFacade.Instance.CommonSettings?.SpritePixelsPerUnit ?? DefaultPixelsPerUnit;
        return Math.Max(level.HugeBackgroundOriginalSize.x / pixelsPerUnit - AroundMap, 1f);
    }
}
