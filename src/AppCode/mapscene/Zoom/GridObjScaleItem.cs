using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// An object that replaces the map's own ones while the view is zoomed into a city: the ground, a border edge or the building of a
/// cell. It consists of one or more models.
/// </summary>
internal sealed class GridObjScaleItem
{
    /// <summary>Added to the pool keys of models on snow.</summary>
    private const int SnowCacheIdOffset = 1_000_000;

    private const int SnowGroundType = 4;

    private readonly GridSceneScale _zoom;
    private readonly ScaleItemInfo _info;
    private readonly SceneObject _root;
    private readonly bool _isOnSnow;
    private SubObjShowInfo[] _parts;
    private int _season;

    /// <summary>Models of an earlier season, which stay visible until the new ones are loaded.</summary>
    private SubObjShowInfo[] _previousSeasonParts = [];

    /// <summary>The progress of the zoom in percent; -1 before the first call of <see cref="SetScalePercent"/>.</summary>
    private int _scalePercent = -1;
    private bool _needsRefresh;

    /// <param name="offset">The offset from the cell's center.</param>
    public GridObjScaleItem(GridSceneScale zoom, Vector2i rc, Vector3 offset, ScaleItemInfo info)
    {
        (_zoom, _info, _season) = (zoom, info, zoom.season_id);
        _isOnSnow = GridScene.instance.GetRCRenderLayer(rc.x, rc.y) == SnowGroundType;
        _root = new SceneObject("") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        if (zoom.bind_node != null)
            _root.Transform.SetParent(zoom.bind_node.Transform, keepWorldPosition: false);
        _root.Transform.LocalPosition = zoom.GetLocalPos(rc) + offset;
        _parts = TakeParts();
    }

    public void SetScalePercent(int scale_percent)
    {
        _scalePercent = scale_percent;
        _needsRefresh = scale_percent >= 0;
    }

    /// <summary>Shows all models together once they are loaded. Called once per frame.</summary>
    public void Update()
    {
        if (_season != _zoom.season_id)
            ChangeSeason();
        if (_needsRefresh && Load())
            Show();
    }

    public void Dispose()
    {
        DisposeParts(_previousSeasonParts);

        // The next zoom can't use models of another season, so they don't return to the pool.
        foreach (var part in _parts)
        {
            if (_season == _zoom.season_id)
                _zoom.ReturnPart(part);
            else
                part.Dispose();
        }

        if (_root != null)
            _root.DestroyNow();
    }

    private SubObjShowInfo[] TakeParts() =>
        [.. _info.sub_item_list.Select(sub => _zoom.TakePart((_isOnSnow ? SnowCacheIdOffset : 0) + sub.GetSubUID(), _root))];

    private void ChangeSeason()
    {
        if (_previousSeasonParts.Length == 0)
            _previousSeasonParts = _parts;
        else
            DisposeParts(_parts);
        _season = _zoom.season_id;
        _parts = TakeParts();
        _needsRefresh = _scalePercent >= 0;
    }

    private static void DisposeParts(SubObjShowInfo[] parts)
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
        DisposeParts(_previousSeasonParts);
        _previousSeasonParts = [];
        for (var i = 0; i < _parts.Length; i++)
        {
            var sub = _info.sub_item_list[i];
            _parts[i].Show(sub.GetCurPos(_scalePercent), new Vector3(sub.GetCurScale(_scalePercent)), sub.GetCurVisible(_scalePercent));
        }
    }
}
