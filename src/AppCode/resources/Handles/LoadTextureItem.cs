namespace GameEngine.ResNS;

/// <summary>Loads a texture with high priority. The callback receives the cached texture, not a copy.</summary>
[LuaVisible]
public sealed class LoadTextureItem(
    string path, Action<EngineObject?>? successCallback, Action? failCallBack, Action? cancelCallback)
    : LoadGoItem(path, successCallback, failCallBack, cancelCallback)
{
    private protected override void BeginLoad(bool permanentHold) =>
        ResManager.Instance.LoadRes(LoadParam.UINormalLoadParam(_path, OK, null, permanentHold));

    private protected override void DeliverResult() => ReportSuccess(GetRes() as Texture);
}
