namespace Platform.Tests.UI;

/// <summary>Records pointer events in their order.</summary>
internal sealed class PointerRecorder : UIComponent, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, IPointerClickHandler, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private readonly List<string> _calls = [];

    public string TakeCalls()
    {
        var calls = string.Join(' ', _calls);
        _calls.Clear();
        return calls;
    }

    public void OnPointerEnter(PointerEvent eventData) => _calls.Add("enter");

    public void OnPointerExit(PointerEvent eventData) => _calls.Add("exit");

    public void OnPointerDown(PointerEvent eventData) => _calls.Add("down");

    public void OnPointerUp(PointerEvent eventData) => _calls.Add("up");

    public void OnPointerClick(PointerEvent eventData) => _calls.Add("click");

    public void OnInitializePotentialDrag(PointerEvent eventData) => _calls.Add("potential");

    public void OnBeginDrag(PointerEvent eventData) => _calls.Add("begin");

    public void OnDrag(PointerEvent eventData) => _calls.Add("drag");

    public void OnEndDrag(PointerEvent eventData) => _calls.Add("end");
}
