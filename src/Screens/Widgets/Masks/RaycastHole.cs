using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.Masks;

/// <summary>Lets a veil block presses everywhere except on one object: "+ RaycastHole Hole &lt;- MaskForRaycastHole".</summary>
public sealed class RaycastHole : UITankoBase, IRaycastFilter
{
    public RectTransform? Hole { get; set; }

    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera camera)
    {
        ArgumentNullException.ThrowIfNull(camera);
        var point = camera.ScreenToWorld(screenPoint);
        return RectTransform.Contains(point) && (!IsRunning || !Hole.IsAlive() || !Hole.Contains(point));
    }
}
