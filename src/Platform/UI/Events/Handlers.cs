namespace Platform;

/// <summary>Base of what components implement to hear events of the screens.</summary>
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

/// <summary>Hears the release of a press that it took, wherever the pointer is by then.</summary>
public interface IPointerUpHandler : IUiHandler
{
    void OnPointerUp(PointerEvent eventData);
}

/// <summary>Hears a release over the object that was pressed.</summary>
public interface IPointerClickHandler : IUiHandler
{
    void OnPointerClick(PointerEvent eventData);
}

/// <summary>Hears a press that may become a drag.</summary>
public interface IInitializePotentialDragHandler : IUiHandler
{
    void OnInitializePotentialDrag(PointerEvent eventData);
}

public interface IBeginDragHandler : IUiHandler
{
    void OnBeginDrag(PointerEvent eventData);
}

/// <summary>Takes drags; without this one, the other drag events do not come.</summary>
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

/// <summary>Hears the Return key while selected.</summary>
public interface ISubmitHandler : IUiHandler
{
    void OnSubmit(UiEvent eventData);
}

/// <summary>Hears the Escape key while selected.</summary>
public interface ICancelHandler : IUiHandler
{
    void OnCancel(UiEvent eventData);
}

/// <summary>Hears the arrow keys while selected.</summary>
public interface IMoveHandler : IUiHandler
{
    void OnMove(MoveEvent eventData);
}
