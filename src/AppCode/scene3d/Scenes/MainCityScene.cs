using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Loads the player's city, which comes in two variants. Scripts place the buildings in it.</summary>
[LuaVisible]
public sealed class MainCityScene
{
    private static readonly string[] s_mapPaths =
        ["scene/MainCity/BaseRes/scene_base.assetbundle", "scene/MainCityNew/BaseRes/mc2_scene_base.assetbundle"];

    private static readonly string[] s_fogPaths =
        ["scene/MainCity/BaseRes/fog_base.assetbundle", "scene/MainCityNew/BaseRes/mc2_fog_base.assetbundle"];

    /// <summary>Called once, when the city is ready.</summary>
    public Action? onSceneLoaded;

    private readonly SceneResource _map;
    private readonly SceneResource _fogFile;
    private int _variant;
    private SceneObject? _sceneRoot;
    private SceneFog? _fog;
    private bool _isSceneVisible = true;

    public MainCityScene()
    {
        _map = new SceneResource(OnMapLoaded);
        _fogFile = new SceneResource(OnFogLoaded);
    }

    public bool isSceneInited { get; private set; }

    /// <summary>Loads the city anew, also the same variant.</summary>
    /// <param name="variant">0 or 1.</param>
    public void LoadScene(int variant)
    {
        // A script that ends with the city may have begun another one.
        UnloadScene();
        if (_map.IsLoading || _map.IsDone)
            return;

        _variant = variant;
        _fogFile.Load(s_fogPaths[variant]);

        // Last, since a city in the cache is ready at once, and its callback may leave it.
        _map.Load(s_mapPaths[variant]);
    }

    public void UnloadScene()
    {
        var root = _sceneRoot;
        (isSceneInited, _fog, _sceneRoot) = (false, null, null);
        _map.GiveBack();
        _fogFile.GiveBack();
        SceneFog.Hide();

        // Last, since the scripts that end with it may load another city.
        if (root != null)
            root.DestroyNow();
    }

    /// <summary>Counts also for a city that is still on its way.</summary>
    public void SetSceneVisible(bool visible)
    {
        _isSceneVisible = visible;
        var root = _sceneRoot;
        if (root == null)
            return;

        root.SetActive(visible);

        // The scripts that wake or sleep with it may have wanted something else.
        if (!ReferenceEquals(_sceneRoot, root) || _isSceneVisible != visible)
            return;

        if (!visible)
        {
            SceneFog.Hide();
            return;
        }

        ResetFogData();
        SceneLight.Show();
    }

    public void ResetFogData()
    {
        if (_fog != null && _sceneRoot != null)
            _fog.Show();
        else
            SceneFog.Hide();
    }

    public SceneObject? GetSceneRoot() => _sceneRoot != null ? _sceneRoot : null;

    /// <summary>Where the buildings go.</summary>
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
            StaticObjects.Combine(_sceneRoot);
        else if (_sceneRoot.Transform.Find("base") is Transform ground)
            StaticObjects.Combine(ground.SceneObject);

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
        _fogFile.GiveBack();
        if (_isSceneVisible && _sceneRoot != null)
            _fog?.Show();
    }
}
