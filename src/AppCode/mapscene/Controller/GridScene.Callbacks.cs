namespace GameEngine.SceneNS;

/// <summary>What the scripts want to hear about. None takes an earlier callback back.</summary>
public sealed partial class GridScene
{
    private GridObjChangeFunc? _obj_add_func;
    private GridObjChangeFunc? _obj_del_func;
    private GridObjChangeFunc? _npccity_add_func;
    private GridObjChangeFunc? _npccity_del_func;
    private GridObjChangeFunc? _data_add_func;
    private GridObjChangeFunc? _data_del_func;
    private GridResDataPush? _resdata_push_func;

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

    /// <summary>Blocks of 10 by 10 cells that come and go.</summary>
    public void BindChangeFunc_Obj(GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func)
    {
        (_obj_add_func, _obj_del_func) = (obj_add_func, obj_del_func);
        _terrain?.BindChangeFunc_Obj(obj_add_func, obj_del_func);
    }

    /// <summary>Cities that come and go, by their configuration id and cell.</summary>
    public void BindChangeFunc_NPCCity(GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func)
    {
        (_npccity_add_func, _npccity_del_func) = (npccity_add_func, npccity_del_func);
        _terrain?.BindChangeFunc_NPCCity(npccity_add_func, npccity_del_func);
    }

    /// <summary>Blocks of 50 by 50 cells that come and go.</summary>
    public void BindChangeFunc_Data(GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func)
    {
        (_data_add_func, _data_del_func) = (data_add_func, data_del_func);
        _terrain?.BindChangeFunc_Data(data_add_func, data_del_func);
    }

    public void BindChangeFunc_ResData(GridResDataPush? resdata_push_func)
    {
        _resdata_push_func = resdata_push_func;
        _terrain?.BindChangeFunc_ResData(resdata_push_func);
    }

    /// <summary>The editor's blocks of states; not kept for the next terrain.</summary>
    public void BindChangeFunc_Logic(GridObjChangeFunc? logic_change_func) => _terrain?.BindChangeFunc_Logic(logic_change_func);

    public void SetLogicChangeFunc(GridObjChangeFunc? logic_change_func) => BindChangeFunc_Logic(logic_change_func);

    private void BindChangeFuncs(GridTerrain terrain)
    {
        terrain.BindChangeFunc_Obj(_obj_add_func, _obj_del_func);
        terrain.BindChangeFunc_NPCCity(_npccity_add_func, _npccity_del_func);
        terrain.BindChangeFunc_Data(_data_add_func, _data_del_func);
        terrain.BindChangeFunc_ResData(_resdata_push_func);
    }
}
