namespace Platform;

public class Button : Selectable, IPointerClickHandler, ISubmitHandler
{
    [Saved]
    public ListenerList OnClick { get; set; } = new();

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            Press();
    }

    public virtual void OnSubmit(UIEvent eventData) => Press();

    private void Press()
    {
        if (IsActive() && IsInteractable())
            OnClick.Invoke();
    }
}
