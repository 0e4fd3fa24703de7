using System.Numerics;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>A row where a swipe across it counts as a tap on the button under the finger. Not for lists where buttons buy something.</summary>
public sealed class ScrollRectCustom : ScrollView
{
    /// <summary>The minimum horizontal part of a swipe along the list: its angle is 60 degrees at most.</summary>
    private const float MinHorizontal = 0.5f;

    public ScrollRectCustom() => (IsHorizontal, IsVertical) = (true, false);

    public override void OnBeginDrag(PointerEvent pointer)
    {
        if (Math.Abs(Vector2.Normalize(pointer.Delta).X) is >= MinHorizontal or float.NaN)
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
