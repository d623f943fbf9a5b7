namespace GameEngine.SceneNS;

// Callbacks for the scripts. Binding a callback replaces the previous one.
public sealed partial class GridScene
{
    private GridObjChangeFunc? _onObjectsAdded;
    private GridObjChangeFunc? _onObjectsRemoved;
    private GridObjChangeFunc? _onCityAdded;
    private GridObjChangeFunc? _onCityRemoved;
    private GridObjChangeFunc? _onDataAdded;
    private GridObjChangeFunc? _onDataRemoved;
    private GridResDataPush? _onResourcesAdded;

    public void SetGridObjChangeFunc(
        GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func,
        GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func,
        GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func, GridResDataPush? resdata_push_func)
    {
        BindChangeFunc_Obj(obj_add_func, obj_del_func);
        BindChangeFunc_NPCCity(npccity_add_func, npccity_del_func);
        BindChangeFunc_Data(data_add_func, data_del_func);
        BindChangeFunc_ResData(resdata_push_func);
    }

    /// <summary>Sets the callbacks for blocks of 10 × 10 cells that enter or leave the view.</summary>
    public void BindChangeFunc_Obj(GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func)
    {
        (_onObjectsAdded, _onObjectsRemoved) = (obj_add_func, obj_del_func);
        _terrain?.BindChangeFunc_Obj(obj_add_func, obj_del_func);
    }

    /// <summary>Sets the callbacks for cities that enter or leave the view, which receive the city's configuration ID and cell.</summary>
    public void BindChangeFunc_NPCCity(GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func)
    {
        (_onCityAdded, _onCityRemoved) = (npccity_add_func, npccity_del_func);
        _terrain?.BindChangeFunc_NPCCity(npccity_add_func, npccity_del_func);
    }

    /// <summary>Sets the callbacks for blocks of 50 × 50 cells that enter or leave the view.</summary>
    public void BindChangeFunc_Data(GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func)
    {
        (_onDataAdded, _onDataRemoved) = (data_add_func, data_del_func);
        _terrain?.BindChangeFunc_Data(data_add_func, data_del_func);
    }

    public void BindChangeFunc_ResData(GridResDataPush? resdata_push_func)
    {
        _onResourcesAdded = resdata_push_func;
        _terrain?.BindChangeFunc_ResData(resdata_push_func);
    }

    /// <summary>Sets the editor's callback for blocks whose regions enter the view or change. A new terrain doesn't keep it.</summary>
    public void BindChangeFunc_Logic(GridObjChangeFunc? logic_change_func) => _terrain?.BindChangeFunc_Logic(logic_change_func);

    public void SetLogicChangeFunc(GridObjChangeFunc? logic_change_func) => BindChangeFunc_Logic(logic_change_func);

    private void BindChangeFuncs(GridTerrain terrain)
    {
        terrain.BindChangeFunc_Obj(_onObjectsAdded, _onObjectsRemoved);
        terrain.BindChangeFunc_NPCCity(_onCityAdded, _onCityRemoved);
        terrain.BindChangeFunc_Data(_onDataAdded, _onDataRemoved);
        terrain.BindChangeFunc_ResData(_onResourcesAdded);
    }
}
