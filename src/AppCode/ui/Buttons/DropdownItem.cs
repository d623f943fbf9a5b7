/// <summary>One row of an open dropdown list.</summary>
public sealed class DropdownItem : Component, IPointerEnterHandler, ICancelHandler
{
    [Saved]
    public Text? text { get; set; }

    [Saved]
    public Image? image { get; set; }

    [Saved]
    public UIRect? rectTransform { get; set; }

    [Saved]
    public Toggle? toggle { get; set; }

    public void OnPointerEnter(PointerEvent eventData) => Engine.Current.Ui.Events.Select(SceneObject);

    public void OnCancel(UiEvent eventData)
    {
        var owner = SceneObject.GetInParents<DropdownEx>();
        if (owner != null)
            owner.Hide();
    }
}
