namespace Platform;

/// <summary>Base of the interfaces that components implement to receive UI events.</summary>
public interface IUIHandler;

public interface IPointerEnterHandler : IUIHandler
{
    void OnPointerEnter(PointerEvent eventData);
}

public interface IPointerExitHandler : IUIHandler
{
    void OnPointerExit(PointerEvent eventData);
}

public interface IPointerDownHandler : IUIHandler
{
    void OnPointerDown(PointerEvent eventData);
}

/// <summary>Called when a press on the object ends, wherever the pointer is then. The object must also handle presses or clicks.</summary>
public interface IPointerUpHandler : IUIHandler
{
    void OnPointerUp(PointerEvent eventData);
}

/// <summary>Called when the pointer is released over the object that was pressed.</summary>
public interface IPointerClickHandler : IUIHandler
{
    void OnPointerClick(PointerEvent eventData);
}

/// <summary>Called for a press that may become a drag.</summary>
public interface IInitializePotentialDragHandler : IUIHandler
{
    void OnInitializePotentialDrag(PointerEvent eventData);
}

public interface IBeginDragHandler : IUIHandler
{
    void OnBeginDrag(PointerEvent eventData);
}

/// <summary>Called while the object is dragged. An object without this handler receives no other drag events either.</summary>
public interface IDragHandler : IUIHandler
{
    void OnDrag(PointerEvent eventData);
}

public interface IEndDragHandler : IUIHandler
{
    void OnEndDrag(PointerEvent eventData);
}

public interface IScrollHandler : IUIHandler
{
    void OnScroll(PointerEvent eventData);
}

public interface ISelectHandler : IUIHandler
{
    void OnSelect(UIEvent eventData);
}

public interface IDeselectHandler : IUIHandler
{
    void OnDeselect(UIEvent eventData);
}

/// <summary>Called for the Return key while the object is selected.</summary>
public interface ISubmitHandler : IUIHandler
{
    void OnSubmit(UIEvent eventData);
}

/// <summary>Called for the Escape key while the object is selected.</summary>
public interface ICancelHandler : IUIHandler
{
    void OnCancel(UIEvent eventData);
}

/// <summary>Called for the arrow keys while the object is selected.</summary>
public interface IMoveHandler : IUIHandler
{
    void OnMove(MoveEvent eventData);
}
