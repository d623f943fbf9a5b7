/// <summary>Reports all pointer events on a slider to scripts, with the pointer's position.</summary>
[LuaVisible]
public sealed class SliderDrag : Component, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler,
    IPointerExitHandler, IPointerClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    [Saved]
    public SliderDragEvent onBeginDrag { get; set; } = new();

    [Saved]
    public SliderDragEvent onDrag { get; set; } = new();

    [Saved]
    public SliderDragEvent onEndDrag { get; set; } = new();

    [Saved]
    public SliderDragEvent onDown { get; set; } = new();

    [Saved]
    public SliderDragEvent onUp { get; set; } = new();

    [Saved]
    public SliderDragEvent onClick { get; set; } = new();

    [Saved]
    public SliderDragEvent onExit { get; set; } = new();

    [Saved]
    public SliderDragEvent onEnter { get; set; } = new();

    public void OnBeginDrag(PointerEvent eventData) => InvokeListeners(onBeginDrag, eventData);

    public void OnDrag(PointerEvent eventData) => InvokeListeners(onDrag, eventData);

    public void OnEndDrag(PointerEvent eventData) => InvokeListeners(onEndDrag, eventData);

    public void OnPointerClick(PointerEvent eventData) => InvokeListeners(onClick, eventData);

    public void OnPointerDown(PointerEvent eventData) => InvokeListeners(onDown, eventData);

    public void OnPointerUp(PointerEvent eventData) => InvokeListeners(onUp, eventData);

    public void OnPointerExit(PointerEvent eventData) => InvokeListeners(onExit, eventData);

    public void OnPointerEnter(PointerEvent eventData) => InvokeListeners(onEnter, eventData);

    private static void InvokeListeners(SliderDragEvent listeners, PointerEvent eventData)
    {
        if (eventData.Button == 0)
            listeners.Invoke(eventData.Position);
    }
}

/// <summary>Listeners receive the pointer's position in window pixels.</summary>
[LuaVisible]
public sealed class SliderDragEvent : ListenerList<Vector2>;
