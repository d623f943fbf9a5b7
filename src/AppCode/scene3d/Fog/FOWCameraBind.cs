using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A post-processing pass that draws one of the two types of fog. It disables itself when that fog ends.</summary>
internal sealed class FOWCameraBind : Component, IPostEffect
{
    public const int FogOfWarType = 0;
    public const int CityFogType = 1;
    private const string CloudTexturePath = "UI/Atlas/texture/fog_cloud.assetbundle";

    private static readonly int s_mainTextureId = Shader.PropertyId("_MainTex");
    private static readonly int s_cameraPositionId = Shader.PropertyId("_CamPos");
    private static readonly int s_parametersId = Shader.PropertyId("_Params");
    private static readonly int s_inverseMatrixId = Shader.PropertyId("_InverseMVP");
    private static readonly int s_fogTexture0Id = Shader.PropertyId("_FogTex0");
    private static readonly int s_fogTexture1Id = Shader.PropertyId("_FogTex1");
    private static readonly int s_showBorderId = Shader.PropertyId("_ShowBord");

    private int _fogType = -1;
    private Shader? _fogOfWarShader;
    private Shader? _cityFogShader;
    private Material? _fogOfWarMaterial;
    private Material? _cityFogMaterial;
    private Camera? _camera;
    private LoadTextureItem? _cloudTextureLoader;

    /// <summary>The overview map's fog, which registers itself here. Null until then.</summary>
    public static ICityFog? CityFog { get; set; }

    bool IPostEffect.ReadsSource => _fogType != CityFogType || _cityFogShader == null || _cityFogShader.HasProperty(s_mainTextureId);

    /// <summary>Enables or disables a type of fog on the current camera. Disabling one shows the other if that is active.</summary>
    public static void SetCameraBindState(int type, bool is_on)
    {
        if (CameraUtils.GetCurCameraObj() is not SceneObject camera)
        {
            // At the end of a scene, the camera may be destroyed before the fog is disabled, so this isn't an error.
            if (is_on)
                GameLogger.Error("FOW Camera null");
            return;
        }

        var bind = camera.GetComponent<FOWCameraBind>();
        if (bind == null)
            bind = camera.AddComponent<FOWCameraBind>();
        var other = type == FogOfWarType ? CityFogType : FogOfWarType;
        bind.SetFOWType(!is_on && IsFogEnabled(other) ? other : type);
        bind.Enabled = is_on || IsFogEnabled(other);
    }

    public void SetFOWType(int type) => _fogType = type;

    void IPostEffect.Draw(RenderTexture? source, RenderTexture target)
    {
        if (_fogType == -1)
            return;

        if (!IsFogEnabled(_fogType))
        {
            Enabled = false;
            return;
        }

        var material = _fogType == FogOfWarType ? UpdateFogOfWarMaterial() : UpdateCityFogMaterial(CityFog!);

        // When the game restarts, the shaders are destroyed a few frames before this component.
        if (material.Shader != null)
            Engine.Current.Graphics.Copy(source, target, material);
    }

    protected override void OnEnabled()
    {
        _camera = GetComponent<Camera>();
        if (_fogOfWarShader == null)
            _fogOfWarShader = ShaderMgr.instance.FindShader("V3/FOW");
    }

    protected override void OnStart()
    {
        // If the shader is missing, its fallback doesn't have the fog's properties.
        if (_fogOfWarShader == null || !_fogOfWarShader.IsSupported || !_fogOfWarShader.HasProperty(s_fogTexture0Id))
            Enabled = false;
    }

    protected override void OnDisabled()
    {
        if (_fogOfWarMaterial != null)
            _fogOfWarMaterial.DestroyNow();
        if (_cityFogMaterial != null)
            _cityFogMaterial.DestroyNow();
        (_fogOfWarMaterial, _cityFogMaterial) = (null, null);
    }

    protected override void OnDestroyed() => _cloudTextureLoader?.Dispose();

    private static bool IsFogEnabled(int fogType) => fogType == FogOfWarType ? FOWManager.instance.enable_fow : CityFog?.enable_fow == true;

    private Material UpdateFogOfWarMaterial()
    {
        var fog = FOWManager.instance;
        if (_fogOfWarMaterial == null)
            _fogOfWarMaterial = new Material(_fogOfWarShader);
        SetFogParameters(_fogOfWarMaterial, fog.worldSize, fog.blendFactor);
        _fogOfWarMaterial.SetTexture(s_fogTexture0Id, fog.texture0);
        _fogOfWarMaterial.SetTexture(s_fogTexture1Id, fog.texture1);
        return _fogOfWarMaterial;
    }

    private Material UpdateCityFogMaterial(ICityFog fog)
    {
        if (_cityFogMaterial == null)
        {
            if (_cityFogShader == null)
                _cityFogShader = ShaderMgr.instance.FindShader(fog.USE_FOR_EDITOR ? "V3/FOBWithBord" : "V3/FOB");
            _cityFogMaterial = new Material(_cityFogShader);
            _cloudTextureLoader?.Dispose();
            _cloudTextureLoader = new LoadTextureItem(CloudTexturePath, OnCloudTextureLoaded, null, null);
            _cloudTextureLoader.StartLoad(permanentHold: false);
        }

        SetFogParameters(_cityFogMaterial, fog.worldSize, blendFactor: 1);
        _cityFogMaterial.SetTexture(s_fogTexture0Id, fog.texture0);
        if (fog.USE_FOR_EDITOR)
            _cityFogMaterial.SetFloat(s_showBorderId, fog.SHOW_BORD ? 1 : 0);
        return _cityFogMaterial;
    }

    private void OnCloudTextureLoaded(EngineObject? texture)
    {
        if (_cityFogMaterial != null)
            _cityFogMaterial.SetTexture(s_fogTexture1Id, texture as Texture);
    }

    /// <summary>Sets the values with which the shader finds the ground position and the fog's texel for each pixel.</summary>
    private void SetFogParameters(Material material, int worldSize, float blendFactor)
    {
        var scale = 1f / worldSize;
        Matrix4x4.Invert(_camera!.ViewMatrix * _camera.ProjectionMatrix, out var inverse);
        material.SetVector(s_cameraPositionId, new Vector4(_camera.Transform.Position, 0));
        material.SetVector(s_parametersId, new Vector4(worldSize * 0.5f * scale, worldSize * 0.5f * scale, scale, blendFactor));
        material.SetMatrix(s_inverseMatrixId, inverse);
    }
}
