namespace GameEngine.ResNS;

/// <summary>Loads a screen with high priority.</summary>
public sealed class LoadUIItem(string path, Action<EngineObject?>? successCallback, Action? failCallBack, Action? cancelCallback)
    : LoadGoItem(path, successCallback, failCallBack, cancelCallback)
{
    private protected override void BeginLoad(bool permanentHold) =>
        ResManager.Instance.LoadRes(LoadParam.UINormalLoadParam(_path, OK, null, permanentHold));
}
