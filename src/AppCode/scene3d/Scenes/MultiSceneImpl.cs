using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>One of several scenes that are shown at the same time.</summary>
internal sealed class MultiSceneImpl
{
    private readonly MultiSceneMgr _manager;
    private readonly ResourceHandle _map;
    private readonly ResourceHandle _lightmap;
    private int _sceneID;
    private SceneObject? _sceneRoot;
    private bool _isSceneInited;

    /// <summary>The index in the shared list of lightmaps; -1 if there is none.</summary>
    private int _lightmapIndex = -1;

    private Vector3 _position;

    public MultiSceneImpl(MultiSceneMgr manager)
    {
        _manager = manager;
        _map = new ResourceHandle(OnMapLoaded);
        _lightmap = new ResourceHandle(OnLightmapLoaded);
    }

    public void LoadScene(int scene_id)
    {
        _sceneID = scene_id;
        _lightmap.Load($"scene/Scene3D/{scene_id}/Lightmap/lt_{scene_id}.assetbundle");
        _map.Load($"scene/Scene3D/{scene_id}/map_{scene_id}.assetbundle");
    }

    public void SetPos(Vector3 pos)
    {
        _position = pos;
        if (_sceneRoot != null)
            _sceneRoot.Transform.Position = pos;
    }

    public void UnloadScene(Action? after_unload)
    {
        _isSceneInited = false;
        if (_sceneRoot != null)
            _sceneRoot.DestroyNow();
        _sceneRoot = null;
        if (_lightmapIndex >= 0)
            SetLightmap(_lightmapIndex, _manager.GetEmptyLightTexture());
        _lightmapIndex = -1;
        _map.Release();
        _lightmap.Release();
        after_unload?.Invoke();
    }

    public void SetLightDirty()
    {
        if (_isSceneInited)
            ApplyLightmap();
    }

    public override string ToString() => _sceneID.ToString();

    private void OnMapLoaded()
    {
        var root = _map.Instantiate();
        if (root == null)
            return;

        _sceneRoot = root;
        FinishLoadingIfReady();
    }

    private void OnLightmapLoaded()
    {
        if (_lightmap.Asset is Texture texture)
            _lightmapIndex = AddLightmap(texture);
        else
            GameLogger.Error("光照贴图加载失败：{0}", _lightmap.Path);
        FinishLoadingIfReady();
    }

    private void FinishLoadingIfReady()
    {
        if (_sceneRoot == null || !_lightmap.IsDone)
            return;

        ApplyLightmap();
        _sceneRoot.Transform.Position = _position;
        _isSceneInited = true;
    }

    private void ApplyLightmap()
    {
        if (_sceneRoot != null && _sceneRoot.GetComponent<PrefabLightmapData>() is PrefabLightmapData light)
            light.LoadLightmap(_lightmapIndex);
    }

    private int AddLightmap(Texture texture)
    {
        var lightmaps = Engine.Current.Graphics.Environment.Lightmaps;
        var free = Array.IndexOf(lightmaps, _manager.GetEmptyLightTexture());
        if (free < 0)
            free = lightmaps.Length;
        SetLightmap(free, texture);
        return free;
    }

    private static void SetLightmap(int index, Texture? texture)
    {
        var environment = Engine.Current.Graphics.Environment;
        var lightmaps = environment.Lightmaps;
        if (index >= lightmaps.Length)
            Array.Resize(ref lightmaps, index + 1);
        lightmaps[index] = texture;
        environment.Lightmaps = lightmaps;
    }
}
