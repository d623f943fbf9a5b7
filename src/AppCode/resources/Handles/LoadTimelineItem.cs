namespace GameEngine.ResNS;

/// <summary>Loads a timeline. The callback receives the cached timeline, not a copy.</summary>
[LuaVisible]
public sealed class LoadTimelineItem(
    string path, Action<EngineObject?>? successCallback, Action? failCallBack, Action? cancelCallback)
    : LoadGoItem(path, successCallback, failCallBack, cancelCallback)
{
    private protected override void DeliverResult() => ReportSuccess(GetRes() as Timeline);
}
