namespace Platform;

public sealed partial class World
{
    private readonly List<Scene> _scenes = [];
    private readonly List<SceneLoad> _loads = [];

    /// <summary>The sources that are searched for a scene, in this order.</summary>
    public List<ISceneSource> SceneSources { get; } = [];

    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>The scene to which new root objects are added.</summary>
    public Scene ActiveScene { get; set; }

    /// <summary>The objects that are kept when scenes change.</summary>
    internal Scene Persistent { get; } = new("persistent");

    /// <summary>
    /// Loads a scene at the start of the next frame. It replaces all loaded scenes, unless it is additive. Null if no source has the scene.
    /// </summary>
    public SceneLoad? LoadScene(string name, bool additive = false)
    {
        foreach (var source in SceneSources)
        {
            if (!source.HasScene(name))
                continue;

            var load = new SceneLoad(source, name, additive);
            _loads.Add(load);
            return load;
        }

        GameConsole.Error($"Scene {name} is in no open bundle and not among the shipped ones.");
        return null;
    }

    /// <summary>Destroys a scene's objects. Returns false if the scene isn't loaded.</summary>
    public bool UnloadScene(string name)
    {
        if (FindScene(name) is not { } scene)
            return false;

        _scenes.Remove(scene);
        if (ActiveScene == scene)
        {
            if (_scenes.Count == 0)
                _scenes.Add(new Scene(""));
            ActiveScene = _scenes[0];
        }

        scene.DestroyAll();
        return true;
    }

    public Scene? FindScene(string name) => _scenes.Find(scene => scene.Name == name);

    private void FinishLoads()
    {
        // Scenes that are requested while these are loaded follow in the next frame.
        var count = _loads.Count;
        for (var i = 0; i < count; i++)
            Finish(_loads[i]);
        _loads.RemoveRange(0, count);
    }

    private void Finish(SceneLoad load)
    {
        IReadOnlyList<SceneObject> roots;
        try
        {
            roots = load.Source.BuildScene(load.Name);
        }
        catch (Exception exception)
        {
            // If the scene is corrupt, the current one stays.
            GameConsole.Exception(exception);
            load.Finish(null);
            return;
        }

        var scene = new Scene(load.Name);
        if (!load.IsAdditive)
        {
            var old = _scenes.ToArray();
            _scenes.Clear();
            _scenes.Add(scene);
            ActiveScene = scene;
            foreach (var oldScene in old)
                oldScene.DestroyAll();
            _clock.BeginScene();
        }
        else
        {
            _scenes.Add(scene);
        }

        foreach (var root in roots)
            root.Awaken(scene);
        load.Finish(scene);
    }

    private IEnumerable<SceneObject> AllRoots() =>
        _scenes.SelectMany(scene => scene.Roots).Concat(Persistent.Roots).ToArray();
}
