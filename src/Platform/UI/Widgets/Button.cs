namespace Platform;

public class Button : Selectable, IPointerClickHandler, ISubmitHandler
{
    [Saved]
    public ListenerList OnClick { get; set; } = new();

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            Click();
    }

    public virtual void OnSubmit(UIEvent eventData) => Click();

    private void Click()
    {
        if (IsActive() && IsInteractable())
            OnClick.Invoke();
    }
}
