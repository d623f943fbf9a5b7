using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The editor's maps.</summary>
public sealed partial class GridSceneDataMgr
{
    /// <summary>Begins a part of a map that the editor has no file of.</summary>
    public void LoadSubData(int data_type, Action? loadcallback)
    {
        _loads[data_type]++;
        start_loads[data_type] = true;
        _loadcallback = loadcallback;
        load_from_xml = true;
        loadcompletes[data_type] = true;
        _isHeld[data_type] = true;
        if (_scene_data == null)
        {
            _scene_data = new GridSceneData();
            _scene_data.InitDefault(create_scene_size);
        }

        if (loadcallback == null)
            return;

        loadcallback();
        GameLogger.Warning("{0} Data end", data_type);
    }
}
