using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Shows several numbered scenes at the same time. They share a list of lightmaps.</summary>
public sealed class MultiSceneMgr
{
    private const string EmptyLightmapPath = "scene/common/lightmap_empty.assetbundle";

    private static readonly SessionSingleton<MultiSceneMgr> s_instance =
        new(static () => new MultiSceneMgr(), static scenes => scenes.Destroy());

    private readonly Dictionary<string, MultiSceneImpl> _scenesByName = [];
    private readonly ResourceHandle _emptyLightmap;

    private MultiSceneMgr() => _emptyLightmap = new ResourceHandle(OnEmptyLightmapLoaded);

    public static MultiSceneMgr instance => s_instance.Value;

    public void Init()
    {
        if (GetEmptyLightTexture() == null)
            _emptyLightmap.Load(EmptyLightmapPath);
        SceneLighting.Show();
    }

    /// <param name="replace">Whether to replace an existing scene with the same name. If false, an existing scene is an error.</param>
    public void AddScene(string name, int scene_id, bool replace)
    {
        if (_scenesByName.TryGetValue(name, out var existing))
        {
            if (replace)
                RemoveScene(name, () => Load(name, scene_id));
            else
                GameLogger.Error("recreate scene:{0} old-{1}/new-{2}", name, existing, scene_id);
            return;
        }

        Load(name, scene_id);
    }

    public void RemoveScene(string name, Action? after_unload)
    {
        if (_scenesByName.Remove(name, out var scene))
            scene.UnloadScene(after_unload);
        else
            GameLogger.Error("not_find scene:{0}", name);
    }

    public void SetScenePos(string name, Vector3 pos)
    {
        if (_scenesByName.TryGetValue(name, out var scene))
            scene.SetPos(pos);
        else
            GameLogger.Error("not_find scene:{0}", name);
    }

    /// <summary>Applies the lightmaps of all scenes again.</summary>
    public void SetAllLightDirty()
    {
        foreach (var scene in _scenesByName.Values)
            scene.SetLightDirty();
    }

    /// <summary>Returns the placeholder for unused elements in the list of lightmaps. It keeps the indices of the others unchanged.</summary>
    public Texture? GetEmptyLightTexture() => _emptyLightmap.Asset as Texture;

    public void Destroy()
    {
        foreach (var scene in _scenesByName.Values)
            scene.UnloadScene(null);
        _scenesByName.Clear();
        _emptyLightmap.Release();
    }

    private void Load(string name, int scene_id)
    {
        var scene = new MultiSceneImpl(this);
        _scenesByName[name] = scene;
        scene.LoadScene(scene_id);
    }

    private void OnEmptyLightmapLoaded()
    {
        if (GetEmptyLightTexture() == null)
            GameLogger.Error("填充光照图加载失败");
    }
}
