/// <summary>Forwards the events of its object's animations to callbacks.</summary>
public sealed class AnimationEventCallBack : Component
{
    public Action? VoidCallBackAction;
    public Action<int>? IntCallBackAction;
    public Action<string>? StringCallBackAction;

    public void VoidCallBackFun() => VoidCallBackAction?.Invoke();

    public void IntCallBackFun(int value) => IntCallBackAction?.Invoke(value);

    public void StringCallBackFun(string value) => StringCallBackAction?.Invoke(value);
}
