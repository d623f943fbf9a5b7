using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>
/// The art of the open overview map: a piece that always stays, blocks that are loaded when the view comes near and then kept,
/// and fog. It tells once when the first picture is complete.
/// </summary>
internal sealed partial class BigMap3DSceneHelper
{
    private readonly List<MapPiece> _blocks = [];
    private readonly SceneResource _fogFile;
    private MapPiece? _stayPiece;
    private int _sceneType = -1;

    /// <summary>Whether pieces that are asked for now belong to the first picture.</summary>
    private bool _isFirstPicture;
    private bool _isShown;

    /// <summary>Whether the view is still to be placed: art that is in the cache comes at once.</summary>
    private bool _isOpening;

    public BigMap3DSceneHelper() => _fogFile = new SceneResource(OnFogDataLoaded);

    /// <summary>Called once, when the first picture is complete.</summary>
    public Action? open_ready_func { get; set; }

    /// <summary>All pieces hang below it.</summary>
    public Transform? scene_root { get; set; }

    /// <summary>Begins to show a map's art; what another map had is given back. Ends with <see cref="EndOpening"/>.</summary>
    public void StartLoad(int scene_type)
    {
        if (scene_type != _sceneType)
            Close(clear_res: true);

        _sceneType = scene_type;
        (_isShown, _isOpening, _isFirstPicture) = (true, true, true);
        var path = $"scene/BigMap3D/SceneRes/SceneType_{scene_type}/{scene_type}_";
        if (_stayPiece == null)
        {
            _stayPiece = new MapPiece(path + "sub_stay.assetbundle", "加载常驻分块失败:", TakeStay, ShowWhenReady);
            for (var block = 0; block < BigMap3DDataMgr.instance.baseInfo.sub_cnt; block++)
                _blocks.Add(new MapPiece($"{path}sub_{block:00}.assetbundle", "加载分块失败:", TakeBlock, ShowWhenReady));
        }

        _stayPiece.Retry();
        _stayPiece.Load();
        foreach (var block in _blocks)
            block.Retry();

        _fogFile.Load(path + "fog_base.assetbundle");
    }

    /// <summary>Shows the blocks that touch a rectangle, and loads those that are new.</summary>
    public void CheckSubPrefab(float check_start_x, float check_end_x, float check_start_z, float check_end_z)
    {
        var bounds = BigMap3DDataMgr.instance.baseInfo.sub_bounds ?? [];
        for (var i = 0; i < _blocks.Count; i++)
        {
            // Start x, start z, end x and end z.
            var bound = i < bounds.Length ? bounds[i] : Vector4.Zero;
            _blocks[i].IsOpen = check_end_x >= bound.X && check_end_z >= bound.Y && bound.Z >= check_start_x && bound.W >= check_start_z;
            _blocks[i].IsCritical = _isFirstPicture;
        }

        for (var i = 0; i < _blocks.Count; i++)
        {
            if (_blocks[i].IsOpen)
                _blocks[i].Load();
        }

        ShowWhenReady();
    }

    /// <summary>The view has its place, which may be where it was, with all of its art there.</summary>
    public void EndOpening()
    {
        _isOpening = false;
        ShowWhenReady();
    }

    /// <param name="clear_res">Whether the art is given back too; otherwise the next opening finds it.</param>
    public void Close(bool clear_res)
    {
        if (clear_res)
        {
            _stayPiece?.GiveBack();
            _stayPiece = null;
            foreach (var block in _blocks)
                block.GiveBack();
            _blocks.Clear();
        }

        _fogFile.GiveBack();
        if (_isShown)
            SceneFog.Hide();
        _isShown = false;
    }

    public void Destroy()
    {
        Close(clear_res: true);
        scene_root = null;
    }

    /// <summary>Shows the first picture once all of it is there. A closed map waits for its next opening.</summary>
    private void ShowWhenReady()
    {
        if (!_isShown || _isOpening || _stayPiece is not { IsEnded: true }
            || _blocks.Exists(static block => block is { IsOpen: true, IsCritical: true, IsEnded: false }))
        {
            return;
        }

        // Once: the scripts may give the map a light of their own.
        if (_isFirstPicture)
            SceneLight.Show();
        _isFirstPicture = false;
        foreach (var block in _blocks)
            _needsCellUpdate |= block.SetActive(block.IsOpen);

        // It may open another map.
        var callback = open_ready_func;
        open_ready_func = null;
        callback?.Invoke();
    }

    private void OnFogDataLoaded()
    {
        if (_fogFile.Asset != null)
            SceneFog.Read(_fogFile.Asset)?.Show();
    }

    private void TakeStay(MapPiece stay)
    {
        var parts = stay.Object!.Transform;
        parts.SetParent(scene_root, keepWorldPlace: false);
        for (var i = 0; i < parts.ChildCount; i++)
            StaticObjects.Combine(parts.GetChild(i).SceneObject);
    }

    private void TakeBlock(MapPiece block)
    {
        var piece = block.Object!;
        piece.Transform.SetParent(scene_root, keepWorldPlace: false);
        CollectCells(block);
        _needsCellUpdate = true;
        if (piece.GetComponent<PrefabLightmapData>() is PrefabLightmapData light)
            light.LoadLightmap(-1);
        StaticObjects.Combine(piece);
    }
}
