using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A detail piece of the zoom: the ground, a border edge or the building of a cell, put together from models.</summary>
internal sealed class GridObjScaleItem
{
    /// <summary>Added to the cache ids of models that stand on snow.</summary>
    private const int UID_RANGE_SNOWOBJ = 1_000_000;
    private const int SnowGround = 4;

    private readonly GridSceneScale _zoom;
    private readonly ScaleItemInfo _item_info;
    private readonly SceneObject _item_obj;
    private readonly bool _snow_flag;
    private SubObjShowInfo[] _parts;
    private int _season;

    /// <summary>Those of an earlier season, which are seen until the others are there.</summary>
    private SubObjShowInfo[] _leavingParts = [];

    /// <summary>How far the zoom is; -1 before the first time.</summary>
    private int _scale_percent = -1;
    private bool _need_refrash;

    /// <param name="offset">From the cell's middle on.</param>
    public GridObjScaleItem(GridSceneScale zoom, Vector2i rc, Vector3 offset, ScaleItemInfo info)
    {
        (_zoom, _item_info, _season) = (zoom, info, zoom.season_id);
        _snow_flag = GridScene.instance.GetRCRenderLayer(rc.x, rc.y) == SnowGround;
        _item_obj = new SceneObject("") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        if (zoom.bind_node != null)
            _item_obj.Transform.SetParent(zoom.bind_node.Transform, keepWorldPlace: false);
        _item_obj.Transform.LocalPosition = zoom.GetLocalPos(rc) + offset;
        _parts = TakeParts();
    }

    public void SetScalePercent(int scale_percent)
    {
        _scale_percent = scale_percent;
        _need_refrash = scale_percent >= 0;
    }

    /// <summary>Shows all models together once they are there; called once a frame.</summary>
    public void Update()
    {
        if (_season != _zoom.season_id)
            ChangeSeason();
        if (_need_refrash && Load())
            Show();
    }

    public void Dispose()
    {
        Leave(_leavingParts);

        // Those of another season are of no use to the next zoom.
        foreach (var part in _parts)
        {
            if (_season == _zoom.season_id)
                _zoom.KeepPart(part);
            else
                part.Dispose();
        }

        if (_item_obj != null)
            _item_obj.DestroyNow();
    }

    private SubObjShowInfo[] TakeParts() =>
        [.. _item_info.sub_item_list.Select(sub => _zoom.TakePart((_snow_flag ? UID_RANGE_SNOWOBJ : 0) + sub.GetSubUID(), _item_obj))];

    private void ChangeSeason()
    {
        if (_leavingParts.Length == 0)
            _leavingParts = _parts;
        else
            Leave(_parts);
        _season = _zoom.season_id;
        _parts = TakeParts();
        _need_refrash = _scale_percent >= 0;
    }

    private static void Leave(SubObjShowInfo[] parts)
    {
        foreach (var part in parts)
            part.Dispose();
    }

    private bool Load()
    {
        var isReady = true;
        for (var i = 0; i < _parts.Length; i++)
        {
            var sub = _item_info.sub_item_list[i];
            _parts[i].Load(GridSceneDefine.MAIN_TYPE_SCALESUB, sub.sub_type, sub.sub_level, _season, _snow_flag, _item_obj);
            isReady &= _parts[i].is_ready;
        }

        return isReady;
    }

    private void Show()
    {
        _need_refrash = false;
        Leave(_leavingParts);
        _leavingParts = [];
        for (var i = 0; i < _parts.Length; i++)
        {
            var sub = _item_info.sub_item_list[i];
            _parts[i].Show(sub.GetCurPos(_scale_percent), new Vector3(sub.GetCurScale(_scale_percent)), sub.GetCurVisible(_scale_percent));
        }
    }
}
