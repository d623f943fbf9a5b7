using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Loads the player's city, of which there are two variants. Scripts add the buildings.</summary>
[LuaVisible]
public sealed class MainCityScene
{
    private static readonly string[] s_mapPaths =
        ["scene/MainCity/BaseRes/scene_base.assetbundle", "scene/MainCityNew/BaseRes/mc2_scene_base.assetbundle"];

    private static readonly string[] s_fogPaths =
        ["scene/MainCity/BaseRes/fog_base.assetbundle", "scene/MainCityNew/BaseRes/mc2_fog_base.assetbundle"];

    /// <summary>Called once, when the city is ready.</summary>
    public Action? onSceneLoaded;

    private readonly ResourceHandle _map;
    private readonly ResourceHandle _fogFile;
    private int _variant;
    private SceneObject? _sceneRoot;
    private SceneFog? _fog;
    private bool _isSceneVisible = true;

    public MainCityScene()
    {
        _map = new ResourceHandle(OnMapLoaded);
        _fogFile = new ResourceHandle(OnFogLoaded);
    }

    public bool isSceneInited { get; private set; }

    /// <summary>Loads the city, even if the same variant is loaded already.</summary>
    /// <param name="variant">0 or 1.</param>
    public void LoadScene(int variant)
    {
        // The old city's scripts may load another city when they are destroyed. That city is then kept.
        UnloadScene();
        if (_map.IsLoading || _map.IsDone)
            return;

        _variant = variant;
        _fogFile.Load(s_fogPaths[variant]);

        // Loaded last, because a cached city is ready immediately, and its callback may unload it.
        _map.Load(s_mapPaths[variant]);
    }

    public void UnloadScene()
    {
        var root = _sceneRoot;
        (isSceneInited, _fog, _sceneRoot) = (false, null, null);
        _map.Release();
        _fogFile.Release();
        SceneFog.Hide();

        // Destroyed last, because the city's scripts may load another one when they are destroyed.
        if (root != null)
            root.DestroyNow();
    }

    /// <summary>Shows or hides the city. This also applies to a city that is still loading.</summary>
    public void SetSceneVisible(bool visible)
    {
        _isSceneVisible = visible;
        var root = _sceneRoot;
        if (root == null)
            return;

        root.SetActive(visible);

        // Scripts that were enabled or disabled may have loaded another city or changed the visibility again.
        if (!ReferenceEquals(_sceneRoot, root) || _isSceneVisible != visible)
            return;

        if (!visible)
        {
            SceneFog.Hide();
            return;
        }

        ResetFogData();
        SceneLighting.Show();
    }

    public void ResetFogData()
    {
        if (_fog != null && _sceneRoot != null)
            _fog.Show();
        else
            SceneFog.Hide();
    }

    public SceneObject? GetSceneRoot() => _sceneRoot != null ? _sceneRoot : null;

    /// <summary>The parent to which scripts add the buildings.</summary>
    public SceneObject? GetBuildRoot()
    {
        if (_sceneRoot != null && _sceneRoot.Transform.Find("build_node") is Transform node)
            return node.SceneObject;

        GameLogger.Error("主城场景没有建筑挂节点");
        return null;
    }

    private void OnMapLoaded()
    {
        var root = _map.Instantiate();
        if (root == null)
            return;

        _sceneRoot = root;
        if (_variant == 1)
            StaticBatching.Combine(_sceneRoot);
        else if (_sceneRoot.Transform.Find("base") is Transform baseNode)
            StaticBatching.Combine(baseNode.SceneObject);

        isSceneInited = true;
        SetSceneVisible(_isSceneVisible);
        if (!ReferenceEquals(_sceneRoot, root))
            return;

        var callback = onSceneLoaded;
        onSceneLoaded = null;
        callback?.Invoke();
    }

    private void OnFogLoaded()
    {
        _fog = SceneFog.Read(_fogFile.Asset);
        _fogFile.Release();
        if (_isSceneVisible && _sceneRoot != null)
            _fog?.Show();
    }
}
