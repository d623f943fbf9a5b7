using AppCode.Tests.resources;
using GameEngine.GameData;
using GameEngine.SceneNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace AppCode.Tests.bigmap;

/// <summary>Base of tests with two overview maps of 100 × 100 units, in cells of 10.</summary>
/// <remarks>Their cities and events are linked in a line: 1, 1001, 2, 1002, 3.</remarks>
public abstract class OverviewTest : ResTest
{
    private protected readonly List<string> _changes = [];

    protected OverviewTest()
    {
        ScreenResizeHelper.Init();
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
    }

    private protected static BigMap3D Map => BigMap3D.instance;

    private protected static BigMap3DDataMgr Data => BigMap3DDataMgr.instance;

    /// <summary>Packs the maps. The scenery of each has a permanent chunk, and a chunk for each half.</summary>
    private protected void PackMaps(Action<BigMap3DDataMgr>? change = null)
    {
        var maps = new BigMap3DDataMgr();
        for (var scene = 1; scene <= 2; scene++)
        {
            maps.SetCurSceneType(scene);
            var settings = maps.baseInfo;
            (settings.view_height, settings.view_fov) = (20, 30);
            (settings.min_scale, settings.max_scale) = (2.5f, 0.5f);
            (settings.max_angle, settings.view_angle, settings.min_angle) = (80, 60, 30);
            settings.main_bound = new Vector4(-50, -50, 50, 50);
            settings.sub_bounds = [new Vector4(-50, -50, 0, 50), new Vector4(0, -50, 50, 50)];
            settings.use_rc_sub_obj = true;
            Place(maps, 1, -45, -45);
            Place(maps, 1001, -25, -45);
            Place(maps, 2, -5, -45);
            Place(maps, 1002, 20, -45);
            Place(maps, 3, 45, -45);
            foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(1, 1001), (1001, 2), (2, 1002), (1002, 3)])
                maps.AddLink(from, to, 10 * scene);
            change?.Invoke(maps);
            PackScenery(scene);
        }

        Pack("Data/BigMap3D/BigMap3DParamData.assetbundle", ("data.bytes", maps.WriteFullData()));
    }

    private protected static void Place(BigMap3DDataMgr maps, int id, float x, float z) => maps.SetPoint(maps.AddPoint(id).id, x, 0, z);

    private protected void PackScenery(int scene)
    {
        var folder = $"scene/BigMap3D/SceneRes/SceneType_{scene}/{scene}_";
        Pack(folder + "sub_stay.assetbundle", ("stay.object", """{ "children": [{ "name": "sea" }, { "name": "sky" }] }"""));
        Pack(folder + "fog_base.assetbundle", ("fog.bytes", (byte[])
            [1, 0, 0, 0, 2, 0, 0, 0, .. new float[] { 0, 0.5f, 1, 1, 7, 9, 0.25f }.SelectMany(BitConverter.GetBytes)]));
        for (var chunk = 0; chunk < 2; chunk++)
        {
            Pack($"{folder}sub_{chunk:00}.assetbundle", ("block.object", """
                { "children": [{ "name": "ground" }, { "name": "tree[1]" }, { "name": "obj_container", "children": [
                  { "name": "rc_contain", "children": [{ "name": "rc_0" }, { "name": "rc_909" }, { "name": "none" }] } ] }] }
                """));
        }
    }

    private protected void RecordChanges() => Map.SetNodeChangeFunc(
        (_, id) => _changes.Add("+" + id), (_, id) => _changes.Add("-" + id),
        (_, id) => _changes.Add("+" + id), (_, id) => _changes.Add("-" + id));

    /// <summary>Opens a map and waits until it is ready.</summary>
    private protected void OpenReady(int scene = 1, int start = 0)
    {
        var isReady = false;
        Map.Open(scene, start, () => isReady = true);
        _game.RunFramesUntil(() => isReady);
    }

    private protected string TakeChanges()
    {
        var changes = string.Join(' ', _changes);
        _changes.Clear();
        return changes;
    }
}
