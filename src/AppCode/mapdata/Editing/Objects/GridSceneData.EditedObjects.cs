namespace GameEngine.SceneNS;

// Editing of small decorations, and of mountains and trees, which have IDs.
public sealed partial class GridSceneData
{
    public void AddDetailObj(int rc_index, byte detail_type, byte scale_fix, short rot_fix, short x_delta, short y_delta)
    {
        var detail = new GridDetailData
        {
            rc_index = rc_index,
            detail_type = detail_type,
            scale_fix = scale_fix,
            rot_fix = rot_fix,
            x_delta = x_delta,
            y_delta = y_delta,
        };
        grid_rcdetail_dic.GetOrAdd(detail.CalcObjRC()).Add(detail);
    }

    /// <summary>Adds a mountain or a group of trees, and returns its ID.</summary>
    /// <param name="pos">World position.</param>
    public int AddGridObj(Vector3 pos, byte path_type, byte sub_type)
    {
        var item = new GridObjData { obj_uid = _obj_uid_helper.GetUniqueID(), path_type = path_type, sub_type = sub_type, pos = pos };
        grid_obj_dic[item.obj_uid] = item;
        grid_rcobj_dic.GetOrAdd(item.CalcObjRC()).Add(item);
        return item.obj_uid;
    }

    /// <summary>Changes a mountain or a group of trees, and moves it to another object block if necessary.</summary>
    public void ResetGridObj(int uid, GridObjData new_data)
    {
        if (!grid_obj_dic.TryGetValue(uid, out var old))
            return;

        new_data.obj_uid = uid;
        grid_obj_dic[uid] = new_data;
        var block = grid_rcobj_dic.GetOrAdd(old.CalcObjRC());
        if (new_data.CalcObjRC() == old.CalcObjRC())
        {
            for (var i = 0; i < block.Count; i++)
            {
                if (block[i].obj_uid == uid)
                    block[i] = new_data;
            }
        }
        else
        {
            RemoveObject(block, uid);
            grid_rcobj_dic.GetOrAdd(new_data.CalcObjRC()).Add(new_data);
        }
    }

    public GridObjData? GetGridObj(int uid) => grid_obj_dic.TryGetValue(uid, out var item) ? item : null;

    public void DelGridObj(int uid)
    {
        if (!grid_obj_dic.Remove(uid, out var item))
            return;

        if (grid_rcobj_dic.TryGetValue(item.CalcObjRC(), out var block))
            RemoveObject(block, uid);
        _obj_uid_helper.RemoveUniqueID(uid);
    }

    /// <summary>Does nothing. Only exists for the scripts of map designers.</summary>
    public void RefrashGridObj()
    {
    }

    private static void RemoveObject(List<GridObjData> block, int uid)
    {
        var index = block.FindIndex(item => item.obj_uid == uid);
        if (index >= 0)
            block.RemoveAt(index);
    }
}
