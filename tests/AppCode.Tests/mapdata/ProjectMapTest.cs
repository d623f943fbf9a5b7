using AppCode.Tests.tools.MapEditor;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

/// <summary>Base of tests that open and save maps in a designer's project.</summary>
public abstract class ProjectMapTest : ProjectTest
{
    private protected readonly GridSceneDataMgr _maps = GridSceneDataMgr.instance;
    private protected int _ready;

    protected ProjectMapTest()
    {
        Reset();
        GridSceneData.editor_use = true;
        _maps.create_scene_size = SampleMap.Size;
    }

    public override void Dispose()
    {
        Reset();
        base.Dispose();
    }

    /// <summary>Opens a map, or creates it if it has no files.</summary>
    private protected GridSceneData Open(int id)
    {
        _maps.Release();
        _maps.map_id = id;
        for (var part = 0; part < 3; part++)
            _maps.LoadSubData(part, () => _ready++);
        return _maps.GetData()!;
    }

    private protected void Save()
    {
        _maps.SaveXMLData(new_ver_time: false);
        _maps.SaveFullData();
    }

    private protected static Dictionary<string, string> Files() =>
        Directory.GetFiles(Maps).ToDictionary(static path => Path.GetFileName(path), static path => Convert.ToHexString(File.ReadAllBytes(path)));

    private protected string[] Errors() =>
        [.. Game.Messages.Where(static message => message.Kind == MessageKind.Error).Select(static message => message.Text)];

    private void Reset()
    {
        _maps.Release();
        (_maps.map_id, _maps.cfg_version, _maps.create_scene_size, GridSceneData.editor_use) = (0, 0, 1000, false);
    }
}
