namespace GameEngine.SceneNS;

// Notifies the scripts of blocks, resource points and cities. Binding a callback doesn't report what is already in view.
internal sealed partial class GridTerrain
{
    /// <summary>Blocks whose resource points and regions were reported, and cells of reported cities.</summary>
    private readonly HashSet<int> _toldResources = [];
    private readonly HashSet<int> _toldStates = [];
    private readonly HashSet<int> _toldCities = [];

    /// <summary>Reused for each block.</summary>
    private readonly Vector3[] _blockResources = new Vector3[GridSceneDefine.obj_update_rc * GridSceneDefine.obj_update_rc];

    private GridObjChangeFunc? _onObjectsAdded;
    private GridObjChangeFunc? _onObjectsRemoved;
    private GridObjChangeFunc? _onCityAdded;
    private GridObjChangeFunc? _onCityRemoved;
    private GridObjChangeFunc? _onDataAdded;
    private GridObjChangeFunc? _onDataRemoved;
    private GridResDataPush? _onResourcesAdded;
    private GridObjChangeFunc? _onStatesChanged;

    public void BindChangeFunc_Obj(GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func) =>
        (_onObjectsAdded, _onObjectsRemoved) = (obj_add_func, obj_del_func);

    public void BindChangeFunc_NPCCity(GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func) =>
        (_onCityAdded, _onCityRemoved) = (npccity_add_func, npccity_del_func);

    public void BindChangeFunc_Data(GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func) =>
        (_onDataAdded, _onDataRemoved) = (data_add_func, data_del_func);

    public void BindChangeFunc_ResData(GridResDataPush? resdata_push_func) => _onResourcesAdded = resdata_push_func;

    public void BindChangeFunc_Logic(GridObjChangeFunc? logic_change_func) => _onStatesChanged = logic_change_func;

    /// <summary>Returns the resource points of a block's cells. The array is reused by the next call.</summary>
    public Vector3[] GetGridResInfo(int row, int col)
    {
        const int size = GridSceneDefine.obj_update_rc;
        for (var i = 0; i < _blockResources.Length && Map != null; i++)
        {
            Map.GetResInfoByRC(row * size + i / size, col * size + i % size, out _blockResources[i]);
        }

        return _blockResources;
    }

    private void TellResources(int key, int row, int col)
    {
        // The previous callback may have moved the view.
        if (_objectWindow.Told.Contains(key) && _toldResources.Add(key))
            _onResourcesAdded?.Invoke(row, col, GetGridResInfo(row, col));
    }

    private void TellStates(int key)
    {
        if (!_isEditor || !_objectWindow.Told.Contains(key) || !_toldStates.Add(key))
            return;

        GridSceneDefine.GetRC(key, out var row, out var col);
        _onStatesChanged?.Invoke(row, col);
    }

    private void TellCities(int key)
    {
        if (CitiesOf(key) is not { } cities)
            return;

        foreach (var (cell, id) in cities)
        {
            // The previous callback may have moved the view.
            if (_onCityAdded != null && _cityWindow.Told.Contains(key) && _toldCities.Add(cell))
                _onCityAdded(id, cell);
        }
    }

    private void TellCitiesGone(int key)
    {
        if (CitiesOf(key) is not { } cities)
            return;

        foreach (var (cell, id) in cities)
        {
            // The previous callback may have brought the block back into view.
            if (_onCityRemoved != null && !_cityWindow.Told.Contains(key) && _toldCities.Remove(cell))
                _onCityRemoved(id, cell);
        }
    }

    /// <summary>Maps the cells of a block's cities to their configuration IDs.</summary>
    private Dictionary<int, int>? CitiesOf(int key) => Map?.grid_rc_npccity_dic.GetValueOrDefault(key);
}
