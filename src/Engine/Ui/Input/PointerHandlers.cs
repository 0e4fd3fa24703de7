namespace Engine.Ui;

/// <summary>Components with these hear of pointers on their object, and on those in it that don't listen themselves.</summary>
public interface IPointerDownHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Whatever was pressed hears it, wherever the pointer is by then.</summary>
public interface IPointerUpHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Comes down and goes up on the same object, without having been dragged.</summary>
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

/// <summary>Hears every move from when it was pressed, wherever the pointer goes.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>The wheel is turned over it.</summary>
public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}

/// <summary>Is chosen without a pointer, as by a key.</summary>
public interface ISubmitHandler
{
    void OnSubmit(PointerEvent pointer);
}

/// <summary>Something else was pressed after it had been selected.</summary>
public interface IDeselectHandler
{
    void OnDeselect();
}
