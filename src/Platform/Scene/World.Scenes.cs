namespace Platform;

public sealed partial class World
{
    private readonly List<Scene> _scenes = [];
    private readonly List<SceneLoad> _loads = [];

    /// <summary>Where scenes are looked for by name, in order.</summary>
    public List<ISceneSource> SceneSources { get; } = [];

    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>The scene that new objects join.</summary>
    public Scene ActiveScene { get; set; }

    /// <summary>The objects that outlive scene changes.</summary>
    internal Scene Persistent { get; } = new("persistent");

    /// <summary>
    /// Loads a scene at the start of the next frame, in place of all loaded ones or beside them. None for an unknown name.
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

    /// <summary>Destroys all that came with a scene; false when no such scene is loaded.</summary>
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
        // A scene that asks for the next one at once gets it in the next frame.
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
            // A damaged scene leaves the player where he is.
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
            foreach (var gone in old)
                gone.DestroyAll();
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
