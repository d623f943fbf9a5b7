/*
 * Sets up what the benchmarks of bosses and march lines share. The constructor writes the bundles
 * to a temporary folder, starts an engine on it, and runs frames until the line materials are
 * loaded. Callers then add their own armies and advance the world with RunFrame. Disposing it also
 * deletes the folder.
 */
using GameEngine.CharaSLG;

namespace Bench.armies;

/// <summary>An engine without rendering, with a camera over an empty map, the model of a boss, and the materials of march lines.</summary>
internal sealed class ArmyWorld : IDisposable
{
    public const int BossId = 300;

    /// <summary>
    /// Each instance has its own folder, so worlds can't overwrite each other's bundles.
    /// </summary>
    private readonly string _folder = Path.Combine(Path.GetTempPath(), "vorhal-bench", Guid.NewGuid().ToString("N"));
    private readonly Engine _engine;

    public ArmyWorld()
    {
        PackAll();
        _engine = new Engine(new EngineOptions { Window = new HeadlessWindow(1920, 1080), Folders = new AppFolders(_folder, _folder, _folder) });
        SampleContent.SetEmptyVersionLists();
        new SceneObject("Steps").AddComponent<ResourceUpdater>();
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(400, 300, 200);
        camera.Transform.LookAt(new Vector3(400, 0, 400));
        CharaSLGBossMgr.Instance.Init();
        Wait(Plugins.Base.BaseCoroutineHelper.Instance.StartCoroutine(PathLineMaterialCache.Load()));
    }

    public void RunFrame() => _engine.RunFrame();

    public void Dispose()
    {
        // The reverse order of the setup: the materials go while the engine still exists, and the
        // folder goes last, as the engine uses it.
        PathLineMaterialCache.Dispose();
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Wait(Coroutine coroutine)
    {
        // The coroutine advances only while frames run, so waiting means running them.
        while (!coroutine.IsDone)
            RunFrame();
    }

    private void PackAll()
    {
        foreach (var name in (ReadOnlySpan<string>)["linepoint", "linepoint2", "linepoint3"])
            Pack($"UI/Mat/{name}", (name + ".material", """{ "shader": "Line" }"""));
        // The tracks of the clips below move the child "skin", so its name must be the same in
        // both bundles.
        Pack($"Model/Boss/{BossId}/mo{BossId}", ($"mo{BossId}.object", """{ "components": { "Animator": {} }, "children": [{ "name": "skin" }] }"""));
        Pack(
            $"Model/Boss/{BossId}/Controller/mc{BossId}",
            ("stand.clip", """{ "duration": 1, "loops": true, "tracks": { "skin": { "position": [[0, 0, 0, 0], [1, 0, 1, 0]] } } }"""),
            ("run.clip", """{ "duration": 1, "loops": true, "tracks": { "skin": { "position": [[0, 0, 0, 0], [1, 0, 2, 0]] } } }"""),
            ($"mc{BossId}.controller", """
                {
                  "clips": ["stand", "run"], "ints": { "trigger": -1 }, "floats": { "speed": 0 },
                  "states": { "stand": { "blend": "run", "weight": "speed", "trigger": 1 } }
                }
                """));
        Pack("Model/Shadow/Yingzi_01", ("Yingzi_01.object", "{}"));
    }

    private void Pack(string path, params (string Name, object Content)[] files) => SampleContent.Pack(_folder, path, files);
}
