using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>A mask gives all uploaded pictures their shape.</summary>
public sealed partial class LoadHeadMgr
{
    private static Material? _maskMat;
    private static LoadTextureItem? _texItem;

    public static void InitMaskMat()
    {
        if (_maskMat != null)
            return;

        _maskMat = new Material(ShaderMgr.instance.FindShader("V6/UI/UIImageETC"));
        GameLogger.Assert(_texItem == null);
        _texItem = new LoadTextureItem("UI/Texture/mask01", MaskTexLoadSuccessed, null, null);
        _texItem.StartLoad(false);
    }

    public static void MaskTexLoadSuccessed(EngineObject? tex)
    {
        GameLogger.Assert(_maskMat != null);
        if (_maskMat != null)
            _maskMat.SetTexture("_ETCTex", tex as Texture);
    }

    public static void ReleaseMaskMat()
    {
        _texItem?.Dispose();
        _texItem = null;
        if (_maskMat != null)
            _maskMat.DestroyNow();
        _maskMat = null;
    }

    public static void SetMaskMat(RawImage rawImage) => rawImage.Material = _maskMat;
}
