/// <summary>Tells scripts all that the pointer does on a slider, each time with its place.</summary>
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

    public void OnBeginDrag(PointerEvent eventData) => Tell(onBeginDrag, eventData);

    public void OnDrag(PointerEvent eventData) => Tell(onDrag, eventData);

    public void OnEndDrag(PointerEvent eventData) => Tell(onEndDrag, eventData);

    public void OnPointerClick(PointerEvent eventData) => Tell(onClick, eventData);

    public void OnPointerDown(PointerEvent eventData) => Tell(onDown, eventData);

    public void OnPointerUp(PointerEvent eventData) => Tell(onUp, eventData);

    public void OnPointerExit(PointerEvent eventData) => Tell(onExit, eventData);

    public void OnPointerEnter(PointerEvent eventData) => Tell(onEnter, eventData);

    private static void Tell(SliderDragEvent listeners, PointerEvent eventData)
    {
        if (eventData.Button == 0)
            listeners.Invoke(eventData.Position);
    }
}
