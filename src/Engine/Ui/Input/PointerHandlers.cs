namespace Engine.Ui;

/// <summary>Handles presses on its object, and on objects below it that have no such handler.</summary>
public interface IPointerDownHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>
/// Handles the end of a press on its object: the pointer is released, wherever it is by then, the press is cancelled, or the pointer begins to drag
/// a list that contains the object.
/// </summary>
public interface IPointerUpHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Handles presses that end on the same object without dragging.</summary>
public interface IPointerClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IPointerEnterHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExitHandler
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>Handles the movements of a pointer that was pressed on its object and has begun to drag, wherever the pointer is.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Handles the mouse wheel over its object.</summary>
public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}

/// <summary>Handles activation by a key.</summary>
public interface ISubmitHandler
{
    void OnSubmit(PointerEvent pointer);
}

/// <summary>Called when its object isn't selected any more.</summary>
public interface IDeselectHandler
{
    void OnDeselect();
}
