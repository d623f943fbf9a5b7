using GameEngine;
using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>A mask gives all uploaded pictures their shape.</summary>
public sealed partial class LoadHeadMgr
{
    private static readonly PerRun<Material> _maskMat = new(
        static () => new Material(ShaderMgr.instance.FindShader("V6/UI/UIImageETC")), FinishMaskMat);
    private static LoadTextureItem? _texItem;

    public static void InitMaskMat()
    {
        if (_maskMat.ValueOrNull != null)
            return;

        _ = _maskMat.Value;
        _texItem = new LoadTextureItem("UI/Texture/mask01", MaskTexLoadSuccessed, null, null);
        _texItem.StartLoad(false);
    }

    public static void MaskTexLoadSuccessed(EngineObject? tex)
    {
        GameLogger.Assert(_maskMat.ValueOrNull != null);
        if (_maskMat.ValueOrNull is Material mask)
            mask.SetTexture("_ETCTex", tex as Texture);
    }

    public static void ReleaseMaskMat() => _maskMat.End();

    public static void SetMaskMat(RawImage rawImage) => rawImage.Material = _maskMat.ValueOrNull;

    private static void FinishMaskMat(Material mask)
    {
        _texItem?.Dispose();
        _texItem = null;
        mask.DestroyNow();
    }
}
