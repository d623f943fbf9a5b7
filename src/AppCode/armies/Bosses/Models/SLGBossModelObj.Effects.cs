using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// The material that all parts of a boss share, with its fades, flashes and lighting.
internal sealed partial class SLGBossModelObj
{
    private const int SolidRenderQueue = 3000;
    private const int FaintRenderQueue = 3001;
    private const float MaxFaintAlpha = 0.1f;

    /// <summary>The node with the effects, which keep their own materials.</summary>
    private const string EffectNodeName = "sfx";

    private Material? _sharedMaterial;

    private int _originalRenderQueue;
    private MaterialFlashData? _mainFlashData;

    /// <summary>The remaining seconds of the fade.</summary>
    private float _alphaFadeTimer;
    private float _alphaFadeTime;
    private float _alphaFadeValueStart;
    private float _alphaFadeValueEnd;

    /// <summary>
    /// Passes the light's direction to the shader. Returns true if the call has to be repeated, because the model isn't loaded yet.
    /// </summary>
    public bool setModelShadowDepth()
    {
        if (Info.avatar_flag)
            return false;
        if (model == null || _sharedMaterial == null)
            return true;

        _sharedMaterial.SetVector("_LightDir", new Vector4(-5, 10, -2.3f, model.Transform.LocalPosition.Y + 40));
        return false;
    }

    public void setFlash(Color flash_color, float flash_time, float total_time)
    {
        if (_sharedMaterial == null)
            return;

        _mainFlashData ??= new MaterialFlashData(_sharedMaterial);
        _mainFlashData.SetFlash(flash_color, flash_time, total_time);
    }

    public void beginAlphaFade(float fadeTime, float startValue, float endValue)
    {
        (_alphaFadeTimer, _alphaFadeTime) = (fadeTime, fadeTime);
        (_alphaFadeValueStart, _alphaFadeValueEnd) = (startValue, endValue);
        SetAlpha(fadeTime > 0 ? startValue : endValue);
    }

    public void endAlphaFade()
    {
        _alphaFadeTimer = 0;
        SetAlpha(1);
    }

    public void update(float elapsedTime)
    {
        if (!_isVisible)
            return;

        if (_alphaFadeTimer > 0)
        {
            _alphaFadeTimer = Math.Max(_alphaFadeTimer - elapsedTime, 0);
            SetAlpha(float.Lerp(_alphaFadeValueEnd, _alphaFadeValueStart, _alphaFadeTimer / _alphaFadeTime));
        }

        _mainFlashData?.updateFlash(elapsedTime);
    }

    private void SetAlpha(float value)
    {
        if (_sharedMaterial == null)
            return;

        _sharedMaterial.RenderQueue = value > MaxFaintAlpha ? SolidRenderQueue : FaintRenderQueue;
        if (_sharedMaterial.HasProperty("_Alpha"))
            _sharedMaterial.SetFloat("_Alpha", value);
    }

    /// <summary>Assigns a copy of the first part's material to all parts.</summary>
    private void AssignSharedMaterial(SceneObject root)
    {
        var parts = new List<Renderer>();
        CollectRenderers(root.Transform, parts);
        var first = parts.Find(static part => part.SharedMaterial != null);
        if (first == null)
        {
            GameLogger.Error("角色材质载入错误:{0}", root.Name);
            return;
        }

        _sharedMaterial = new Material(first.SharedMaterial!);
        _originalRenderQueue = _sharedMaterial.RenderQueue;
        if (_textureResource?.Asset is Texture texture)
            _sharedMaterial.MainTexture = texture;
        foreach (var part in parts)
        {
            var materials = part.SharedMaterials;
            Array.Fill(materials, _sharedMaterial);
            part.SharedMaterials = materials;
        }
    }

    private static void CollectRenderers(Transform node, List<Renderer> renderers)
    {
        if (node.SceneObject.Name == EffectNodeName)
            return;

        var part = node.GetComponent<Renderer>();
        if (part != null)
            renderers.Add(part);
        for (var i = 0; i < node.ChildCount; i++)
            CollectRenderers(node.GetChild(i), renderers);
    }
}
