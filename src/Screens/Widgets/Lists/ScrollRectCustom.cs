using System.Numerics;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>A row that takes a swipe across it for a tap on the button under the finger. Nothing for lists that buy.</summary>
public sealed class ScrollRectCustom : ScrollView
{
    /// <summary>Of a direction of length 1: 60 degrees.</summary>
    private const float LeastAlong = 0.5f;

    public ScrollRectCustom() => (IsHorizontal, IsVertical) = (true, false);

    public override void OnBeginDrag(PointerEvent pointer)
    {
        if (Math.Abs(Vector2.Normalize(pointer.Delta).X) is >= LeastAlong or float.NaN)
        {
            base.OnBeginDrag(pointer);
            return;
        }
        var hits = new List<Graphic>();
        EventSystem.Raycast(pointer.Position, hits);
        foreach (var button in hits.Select(static hit => hit.SceneObject).Distinct().Where(static hit => hit.GetComponent<Button>() is not null).ToArray())
        {
            EventSystem.Send<IPointerEnterHandler>(button, new PointerEvent(), static (handler, pointer) => handler.OnPointerEnter(pointer));
            EventSystem.Send<ISubmitHandler>(button, new PointerEvent(), static (handler, pointer) => handler.OnSubmit(pointer));
        }
    }
}
