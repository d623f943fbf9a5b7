using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Loads a numbered 3D scene with its lightmap, fog and navigation mesh.</summary>
[LuaVisible]
public sealed class BaseScene3D
{
    private const string ScenesFolder = "scene/Scene3D/";

    /// <summary>Called once, when the scene is ready.</summary>
    public LoadScene3DCB? onSceneLoaded;

    /// <summary>Null without a navigation mesh, and while the scene is hidden.</summary>
    public PathFinderHelper? pathFinder;

    private readonly ResourceHandle _map;
    private readonly ResourceHandle _lightmap;
    private readonly ResourceHandle _fogFile;
    private readonly ResourceHandle _navmesh;
    private SceneObject? _sceneRoot;
    private SceneObject? _sceneStatic;
    private bool _needsLightmap = true;
    private bool _isVisible = true;
    private SceneFog? _fog;

    // A new scene starts with both enabled.
    private bool _areAnimatorsEnabled = true;
    private bool _areEffectsEnabled = true;

    // Fog values from the scripts. Values greater than 0 replace those of the fog file.
    private float _requestedFogDensity;
    private float _requestedFogStart;
    private float _requestedFogEnd;

    public BaseScene3D()
    {
        _map = new ResourceHandle(OnMapLoaded);
        _lightmap = new ResourceHandle(OnLightmapLoaded);
        _fogFile = new ResourceHandle(OnFogLoaded);
        _navmesh = new ResourceHandle(OnNavmeshLoaded);
    }

    public bool isSceneInited { get; private set; }

    /// <summary>0 if there is no scene.</summary>
    public int sceneID { get; private set; }

    /// <summary>Whether this scene is visible and its light and fog apply.</summary>
    private bool IsShown => _isVisible && _sceneRoot != null;

    /// <summary>Replaces the current scene; 0 only unloads it. Does nothing if the same scene is already loaded or loading.</summary>
    public void LoadScene(int scene_id, bool load_navmesh)
    {
        if (scene_id == sceneID && !_map.HasFailed)
            return;

        // The old scene's scripts may load another scene when they are destroyed. That scene is then kept.
        UnloadScene();
        if (scene_id <= 0 || sceneID > 0)
            return;

        sceneID = scene_id;
        _isVisible = true;
        var folder = ScenesFolder + scene_id;
        if (load_navmesh)
            _navmesh.Load($"{folder}/navmesh_{scene_id}.assetbundle");
        if (_needsLightmap)
            _lightmap.Load($"{folder}/Lightmap/lt_{scene_id}.assetbundle");
        _fogFile.Load($"{folder}/Lightmap/fog_{scene_id}.assetbundle");

        // Loaded last, because a cached scene is ready immediately, and its callback may unload it.
        _map.Load($"{folder}/map_{scene_id}.assetbundle");
    }

    public void UnloadScene()
    {
        var root = _sceneRoot;
        (sceneID, isSceneInited, _fog) = (0, false, null);
        (_sceneRoot, _sceneStatic) = (null, null);
        (_areAnimatorsEnabled, _areEffectsEnabled) = (true, true);
        pathFinder?.Dispose();
        pathFinder = null;
        _map.Release();
        _navmesh.Release();
        _fogFile.Release();
        _lightmap.Release();

        if (CameraUtils.GetCameraObj(GameCameraType.Camera_3D) is SceneObject cameraObj)
        {
            if (cameraObj.GetComponent<Camera>() is Camera camera)
                camera.ShowsSkybox = false;
            if (cameraObj.GetComponent<Skybox>() is Skybox sky)
                sky.DestroyNow();
        }

        SceneFog.Hide();

        // Destroyed last, because the scene's scripts may load another scene when they are destroyed.
        if (root != null)
            root.DestroyNow();
    }

    /// <summary>Sets whether scenes are loaded with their lightmaps.</summary>
    public void SetLightMapState(bool is_need) => _needsLightmap = is_need;

    /// <summary>Does nothing, since no scene has its own sky.</summary>
    public void SetSkyboxState(bool is_need)
    {
    }

    public SceneObject? GetSceneGameObject() => _sceneRoot != null ? _sceneRoot : null;

    public void SetSceneVisible(bool visible)
    {
        var root = _sceneRoot;
        if (root == null)
            return;

        _isVisible = visible;
        root.SetActive(visible);

        // Scripts that were enabled or disabled may have loaded another scene or changed the visibility again.
        if (!ReferenceEquals(_sceneRoot, root) || _isVisible != visible)
            return;

        if (!visible)
        {
            SceneFog.Hide();
            pathFinder?.Dispose();
            pathFinder = null;
            return;
        }

        ResetFogData();
        ApplyLighting();

        // Keep an existing navigation mesh, since characters may be walking on it.
        if (pathFinder == null)
            CreatePathFinder();
    }

    /// <summary>Shows or hides the static objects.</summary>
    public void SetSceneRenderable(bool visible)
    {
        if (_sceneStatic != null)
            _sceneStatic.SetActive(visible);
    }

    public void EnableSceneAnimator(bool enable)
    {
        if (_sceneRoot == null || enable == _areAnimatorsEnabled)
            return;

        _areAnimatorsEnabled = enable;
        var animators = new List<Animator>();
        _sceneRoot.GetAllInChildren(animators, includeInactive: true);
        foreach (var animator in animators)
            animator.Enabled = enable;
    }

    public void EnableSceneFx(bool enable)
    {
        if (_sceneRoot == null || enable == _areEffectsEnabled)
            return;

        _areEffectsEnabled = enable;
        if (_sceneRoot.Transform.Find("scene/static/tx") is not Transform effects)
            return;

        for (var i = 0; i < effects.ChildCount; i++)
        {
            var effect = effects.GetChild(i).SceneObject;
            if (effect.GetComponent<SceneObjDistHide>() != null)
                effect.SetActive(enable);
        }
    }

    /// <summary>Applies the fog as it is defined in the file, without the scripts' values.</summary>
    public void ResetFogData()
    {
        if (_fog != null && _sceneRoot != null)
            _fog.Show();
        else
            SceneFog.Hide();
    }

    public void SetFogDensity(float density)
    {
        _requestedFogDensity = density;
        if (_fogFile.IsDone && IsShown)
            Engine.Current.Graphics.Environment.FogDensity = density;
    }

    public void SetFogDistance(float start, float end)
    {
        (_requestedFogStart, _requestedFogEnd) = (start, end);
        if (_fogFile.IsDone && IsShown)
            (Engine.Current.Graphics.Environment.FogStart, Engine.Current.Graphics.Environment.FogEnd) = (start, end);
    }

    private void OnLightmapLoaded()
    {
        if (_lightmap.Asset is not Texture)
            GameLogger.Error("光照贴图加载失败：{0}", _lightmap.Path);
        if (IsShown)
            ApplyLighting();
        FinishLoadingIfReady();
    }

    private void OnMapLoaded()
    {
        var root = _map.Instantiate();
        if (root == null)
            return;

        _sceneRoot = root;
        _sceneStatic = _sceneRoot.Transform.Find("scene/static") is Transform found ? found.SceneObject : null;
        _sceneRoot.SetActive(_isVisible);
        ApplyLighting();
        ApplyFog();
        FinishLoadingIfReady();
    }

    private void OnNavmeshLoaded()
    {
        if (_isVisible)
            CreatePathFinder();
    }

    private void CreatePathFinder()
    {
        pathFinder?.Dispose();
        pathFinder = null;
        if (_navmesh.Asset is not NavMesh navmesh)
            return;

        pathFinder = new PathFinderHelper();
        pathFinder.SetNavMeshData(navmesh);
    }

    private void ApplyLighting()
    {
        if (_lightmap.Asset is Texture texture)
            SceneLighting.Show(texture);
        else
            SceneLighting.Show();
    }

    /// <summary>The scene is ready when its objects are loaded and the lightmap has loaded or failed, in any order.</summary>
    private void FinishLoadingIfReady()
    {
        if (isSceneInited || _sceneRoot == null || _lightmap.IsLoading)
            return;

        if (_sceneRoot.GetComponent<PrefabLightmapData>() is PrefabLightmapData light)
            light.LoadLightmap(-1);
        StaticBatching.Combine(_sceneRoot);
        AddClickCollider(_sceneRoot);
        isSceneInited = true;
        var callback = onSceneLoaded;
        onSceneLoaded = null;
        callback?.Invoke(sceneID);
    }

    /// <summary>Adds a collider that receives clicks on the ground.</summary>
    private static void AddClickCollider(SceneObject scene)
    {
        var plane = new SceneObject("ClickLayer") { Layer = Layers.IndexOf("T4M") };
        plane.Transform.SetParent(scene.Transform, keepWorldPosition: false);
        plane.AddComponent<BoxCollider>().Size = new Vector3(1000, 0.3f, 1000);
    }

    private void OnFogLoaded()
    {
        _fog = SceneFog.Read(_fogFile.Asset);
        ApplyFog();
    }

    private void ApplyFog()
    {
        if (_fog == null || !IsShown)
            return;

        var fog = _fog with
        {
            Density = _requestedFogDensity > 0 ? _requestedFogDensity : _fog.Density,
            Start = _requestedFogStart > 0 ? _requestedFogStart : _fog.Start,
            End = _requestedFogEnd > 0 ? _requestedFogEnd : _fog.End,
        };
        fog.Show();
    }
}
