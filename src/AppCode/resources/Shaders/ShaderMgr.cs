using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads the game's shaders and finds them by name.</summary>
[LuaVisible]
public sealed class ShaderMgr
{
    private const string DefaultShaderName = "V3/V3-ObjFog";
    private const string AllShadersPath = "shader/AllShader.assetbundle";
    private const string ShaderVariantsName = "SLGShaderVariants";

    private readonly AssetLoadDict _shaders = new();

    /// <summary>The bundle that contains the shaders. It stays open while they are used.</summary>
    private Bundle? _allShaders;

    private Action? _onLoaded;

    private ShaderMgr()
    {
    }

    public static ShaderMgr instance { get; } = new();

    /// <summary>Loads the shaders and warms up those listed in SLGShaderVariants. Calls back even after a failure.</summary>
    public void InitShaders(Action? onLoaded)
    {
        _onLoaded = onLoaded;
        ResManager.Instance.SimLoadAB(AllShadersPath, loaded =>
        {
            _allShaders = loaded as Bundle;
            if (_allShaders != null)
                WarmUp(_allShaders);
            else
                GameLogger.Error("Load AllShader Error!");
            _shaders.Load(GameCommPaths.ShaderListFileResPath, OnShaderListLoaded, needDependKeep: false, null);
        });
    }

    /// <summary>Returns the game's shader with that name, otherwise the platform's, otherwise a default shader.</summary>
    public Shader? FindShader(string shaderName)
    {
        var shader = _shaders.GetAsset<Shader>(shaderName);
        if (shader != null)
            return shader;

        GameLogger.Warning("在ShaderList中找不到shader：{0}", shaderName);
        shader = Shader.Find(shaderName);
        if (shader != null)
            return shader;

        shader = _shaders.GetAsset<Shader>(DefaultShaderName);
        if (shader != null)
            GameLogger.Warning("找不到shader：{0}，使用默认的shader【{1}】代替", shaderName, DefaultShaderName);
        else
            GameLogger.Error("找不到shader：{0}，默认的shader也找不到：{1}", shaderName, DefaultShaderName);
        return shader;
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void RefreshShaders(SceneObject? go)
    {
    }

    public void Destroy()
    {
        _shaders.Destroy();
        if (_allShaders != null)
            _allShaders.Close(destroyAssets: true);
    }

    private static void WarmUp(Bundle shaderBundle)
    {
        var variants = shaderBundle.Load<ShaderVariants>(ShaderVariantsName);
        if (variants == null)
            return;

        foreach (var shader in variants.Shaders)
            shader.WarmUp();
    }

    private void OnShaderListLoaded(bool result, object? param)
    {
        var callback = _onLoaded;
        _onLoaded = null;
        try
        {
            callback?.Invoke();
        }
        catch (Exception exception)
        {
            GameLogger.Error("ShaderManager OnShaderListLoaded onLoaded callback error {0}", exception.Message);
        }
    }
}
