/// <summary>Hands the events of its object's clips to whoever has set a callback.</summary>
public sealed class AnimationEventCallBack : Component
{
    public Action? VoidCallBackAction;
    public Action<int>? IntCallBackAction;
    public Action<string>? StringCallBackAction;

    public void VoidCallBackFun() => VoidCallBackAction?.Invoke();

    public void IntCallBackFun(int value) => IntCallBackAction?.Invoke(value);

    public void StringCallBackFun(string value) => StringCallBackAction?.Invoke(value);
}
