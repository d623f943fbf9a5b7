using GameEngine;
using GameEngine.ResNS;
using GameEngine.Utils;

// The mask that clips all uploaded pictures.
public sealed partial class LoadHeadMgr
{
    private static readonly PerRun<Material> s_maskMaterial = new(
        static () => new Material(ShaderMgr.instance.FindShader("V6/UI/UIImageETC")), FinishMaskMat);
    private static LoadTextureItem? s_maskTexture;

    public static void InitMaskMat()
    {
        if (s_maskMaterial.ValueOrNull != null)
            return;

        _ = s_maskMaterial.Value;
        s_maskTexture = new LoadTextureItem("UI/Texture/mask01", MaskTexLoadSuccessed, null, null);
        s_maskTexture.StartLoad(false);
    }

    public static void MaskTexLoadSuccessed(EngineObject? tex)
    {
        GameLogger.Assert(s_maskMaterial.ValueOrNull != null);
        if (s_maskMaterial.ValueOrNull is Material mask)
            mask.SetTexture("_ETCTex", tex as Texture);
    }

    public static void ReleaseMaskMat() => s_maskMaterial.End();

    public static void SetMaskMat(RawImage rawImage) => rawImage.Material = s_maskMaterial.ValueOrNull;

    private static void FinishMaskMat(Material mask)
    {
        s_maskTexture?.Dispose();
        s_maskTexture = null;
        mask.DestroyNow();
    }
}
