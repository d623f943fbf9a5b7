namespace GameEngine.SceneNS;

/// <summary>The models for one of a template's lists of objects: seasonal objects, buildings or others.</summary>
internal sealed class TemplatePartList(GridTemplateItemMgr manager)
{
    private const int MainType = GridSceneDefine.MAIN_TYPE_NEWCITY;
    private const int ModelLevel = 1;

    private readonly List<SubObjShowInfo> _parts = [];

    /// <summary>Loads the missing models. Returns false until all are loaded.</summary>
    public bool Load(List<GT_BuildSubData> objects, SceneObject root)
    {
        var isReady = true;
        for (var i = 0; i < objects.Count; i++)
        {
            var id = objects[i].sub_id;
            if (i == _parts.Count)
                _parts.Add(manager.TakePart(id, root));
            if (id == 0)
                _parts[i].SkipLoading();
            else
                _parts[i].Load(MainType, id, ModelLevel, 0, false, root);
            isReady &= _parts[i].is_ready;
        }

        return isReady;
    }

    /// <param name="visible">The visibility of objects by their index. Objects that aren't listed are visible.</param>
    public void Show(List<GT_BuildSubData> objects, Dictionary<int, bool>? visible = null)
    {
        for (var i = 0; i < objects.Count; i++)
            _parts[i].Show(objects[i].pos, objects[i].scale, visible == null || visible.GetValueOrDefault(i, true));
    }

    /// <summary>Returns the models to the pool.</summary>
    public void Clear()
    {
        foreach (var part in _parts)
            manager.ReturnPart(part);
        _parts.Clear();
    }
}
