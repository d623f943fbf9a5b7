using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A detail piece of the zoom: the ground, a border edge or the building of a cell, put together from models.</summary>
internal sealed class GridObjScaleItem
{
    /// <summary>Added to the cache ids of models that stand on snow.</summary>
    private const int SnowIdOffset = 1_000_000;
    private const int SnowGround = 4;

    private readonly GridSceneScale _zoom;
    private readonly ScaleItemInfo _info;
    private readonly SceneObject _root;
    private readonly bool _isOnSnow;
    private SubObjShowInfo[] _parts;
    private int _season;

    /// <summary>Those of an earlier season, which are seen until the others are there.</summary>
    private SubObjShowInfo[] _leavingParts = [];

    /// <summary>How far the zoom is; -1 before the first time.</summary>
    private int _scalePercent = -1;
    private bool _needsRefresh;

    /// <param name="offset">From the cell's middle on.</param>
    public GridObjScaleItem(GridSceneScale zoom, Vector2i rc, Vector3 offset, ScaleItemInfo info)
    {
        (_zoom, _info, _season) = (zoom, info, zoom.season_id);
        _isOnSnow = GridScene.instance.GetRCRenderLayer(rc.x, rc.y) == SnowGround;
        _root = new SceneObject("") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        if (zoom.bind_node != null)
            _root.Transform.SetParent(zoom.bind_node.Transform, keepWorldPlace: false);
        _root.Transform.LocalPosition = zoom.GetLocalPos(rc) + offset;
        _parts = TakeParts();
    }

    public void SetScalePercent(int scale_percent)
    {
        _scalePercent = scale_percent;
        _needsRefresh = scale_percent >= 0;
    }

    /// <summary>Shows all models together once they are there; called once a frame.</summary>
    public void Update()
    {
        if (_season != _zoom.season_id)
            ChangeSeason();
        if (_needsRefresh && Load())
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

        if (_root != null)
            _root.DestroyNow();
    }

    private SubObjShowInfo[] TakeParts() =>
        [.. _info.sub_item_list.Select(sub => _zoom.TakePart((_isOnSnow ? SnowIdOffset : 0) + sub.GetSubUID(), _root))];

    private void ChangeSeason()
    {
        if (_leavingParts.Length == 0)
            _leavingParts = _parts;
        else
            Leave(_parts);
        _season = _zoom.season_id;
        _parts = TakeParts();
        _needsRefresh = _scalePercent >= 0;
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
            var sub = _info.sub_item_list[i];
            _parts[i].Load(GridSceneDefine.MAIN_TYPE_SCALESUB, sub.sub_type, sub.sub_level, _season, _isOnSnow, _root);
            isReady &= _parts[i].is_ready;
        }

        return isReady;
    }

    private void Show()
    {
        _needsRefresh = false;
        Leave(_leavingParts);
        _leavingParts = [];
        for (var i = 0; i < _parts.Length; i++)
        {
            var sub = _info.sub_item_list[i];
            _parts[i].Show(sub.GetCurPos(_scalePercent), new Vector3(sub.GetCurScale(_scalePercent)), sub.GetCurVisible(_scalePercent));
        }
    }
}
