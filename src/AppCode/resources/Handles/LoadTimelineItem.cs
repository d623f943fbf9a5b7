namespace GameEngine.ResNS;

/// <summary>Loads a timeline and hands over the shared one.</summary>
[LuaVisible]
public sealed class LoadTimelineItem(
    string path, Action<EngineObject?>? successCallback, Action? failCallBack, Action? cancelCallback)
    : LoadGoItem(path, successCallback, failCallBack, cancelCallback)
{
    private protected override void HandOver() => Succeed(GetRes() as Timeline);
}
