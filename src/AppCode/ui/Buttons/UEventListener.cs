/// <summary>Forwards an object's pointer events to scripts.</summary>
[LuaVisible]
public sealed class UEventListener : EventTrigger
{
    public VoidDelegate? onClick;
    public VoidDelegate? onDown;
    public VoidDelegate? onEnter;
    public VoidDelegate? onExit;
    public VoidDelegate? onUp;

    /// <summary>Never called; kept for the scripts that set it.</summary>
    public VoidDelegate? onSelect;

    /// <summary>Returns the object's listener, adding it if necessary.</summary>
    public static UEventListener Get(SceneObject go) => UGUITools.AddMissingComponent<UEventListener>(go);

    public override void OnPointerClick(PointerEvent eventData) => Call(onClick, eventData);

    public override void OnPointerDown(PointerEvent eventData) => Call(onDown, eventData);

    public override void OnPointerEnter(PointerEvent eventData) => Call(onEnter, eventData);

    public override void OnPointerExit(PointerEvent eventData) => Call(onExit, eventData);

    public override void OnPointerUp(PointerEvent eventData) => Call(onUp, eventData);

    private void Call(VoidDelegate? callback, PointerEvent eventData)
    {
        if (eventData.Button == 0)
            callback?.Invoke(SceneObject);
    }

    [LuaVisible]
    public delegate void VoidDelegate(SceneObject go);
}
