/*
 * Start looks for a camera tagged "uicamera", in any letter case, and adds it to the stack of the
 * camera on this object; OnDestroy takes it out again.
 */
using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Rendering;

namespace Screens.Widgets.Behaviours;

/// <summary>Draws the interface camera on top of the camera on its object.</summary>
public sealed class CameraOverlaySetup : TankoBase
{
    private const string Tag = "uicamera";

    private Camera? _overlayCamera;
    private Camera? _mainCamera;

    protected override void Start()
    {
        _overlayCamera = SceneManager.FindComponents<Camera>()
            .Find(static camera => camera.SceneObject.Tag.Equals(Tag, StringComparison.OrdinalIgnoreCase));
        if (_overlayCamera is null)
        {
            LogManager.GetLogger<CameraOverlaySetup>().Error("Unable to find overlay camera!");
            return;
        }
        _mainCamera = SceneObject.GetComponent<Camera>();
        if (_mainCamera is null)
            return;
        // Clearing only the depth keeps the main camera's picture visible under the interface.
        _overlayCamera.Clear = CameraClear.DepthOnly;
        _mainCamera.AddToStack(_overlayCamera);
    }

    protected override void OnDestroy()
    {
        // The overlay camera may not have been found, or may have been destroyed before this
        // object.
        if (_overlayCamera.IsAlive())
            _mainCamera?.RemoveFromStack(_overlayCamera);
    }
}
