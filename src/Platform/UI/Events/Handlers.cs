namespace Platform;

/// <summary>Base of the interfaces that components implement to receive UI events.</summary>
public interface IUiHandler;

public interface IPointerEnterHandler : IUiHandler
{
    void OnPointerEnter(PointerEvent eventData);
}

public interface IPointerExitHandler : IUiHandler
{
    void OnPointerExit(PointerEvent eventData);
}

public interface IPointerDownHandler : IUiHandler
{
    void OnPointerDown(PointerEvent eventData);
}

/// <summary>Called when a press on the object ends, wherever the pointer is then.</summary>
public interface IPointerUpHandler : IUiHandler
{
    void OnPointerUp(PointerEvent eventData);
}

/// <summary>Called when the pointer is released over the object that was pressed.</summary>
public interface IPointerClickHandler : IUiHandler
{
    void OnPointerClick(PointerEvent eventData);
}

/// <summary>Called for a press that may become a drag.</summary>
public interface IInitializePotentialDragHandler : IUiHandler
{
    void OnInitializePotentialDrag(PointerEvent eventData);
}

public interface IBeginDragHandler : IUiHandler
{
    void OnBeginDrag(PointerEvent eventData);
}

/// <summary>Called while the object is dragged. An object without this handler receives no other drag events either.</summary>
public interface IDragHandler : IUiHandler
{
    void OnDrag(PointerEvent eventData);
}

public interface IEndDragHandler : IUiHandler
{
    void OnEndDrag(PointerEvent eventData);
}

public interface IScrollHandler : IUiHandler
{
    void OnScroll(PointerEvent eventData);
}

public interface ISelectHandler : IUiHandler
{
    void OnSelect(UiEvent eventData);
}

public interface IDeselectHandler : IUiHandler
{
    void OnDeselect(UiEvent eventData);
}

/// <summary>Called for the Return key while the object is selected.</summary>
public interface ISubmitHandler : IUiHandler
{
    void OnSubmit(UiEvent eventData);
}

/// <summary>Called for the Escape key while the object is selected.</summary>
public interface ICancelHandler : IUiHandler
{
    void OnCancel(UiEvent eventData);
}

/// <summary>Called for the arrow keys while the object is selected.</summary>
public interface IMoveHandler : IUiHandler
{
    void OnMove(MoveEvent eventData);
}
