namespace GameEngine.SceneNS;

// For developers: labels over the cells that weigh more than others for one faction.
public sealed partial class HexGridWeightMgr
{
    private const string ClosedColor = "#FF0000FF";

    /// <summary>Above the ground and the fields and colours on it, which would hide the labels.</summary>
    private const float LabelHeight = 0.5f;

    private readonly Dictionary<int, WorldText> _labels = [];
    private SceneObject? _labelRoot;
    private double _labelFaction;

    /// <summary>False again once the labels have gone with their scene.</summary>
    public bool GetHexGridWeightTextMeshActive() =>
        _labelRoot != null && _labelRoot.ActiveSelf;

    /// <summary>Shows the labels from cell (0, 0) to the last row and column, or hides them all.</summary>
    public void SetHexGridWeightTextMeshActive(bool active, double faction_id, int max_r, int max_c)
    {
        _labelFaction = faction_id;
        if (GetHexGridWeightTextMeshActive() == active)
            return;

        FindLabelRoot().SetActive(active);
        if (active)
            ShowLabels(max_r, max_c);
    }

    public void DelOneGridWeightTextMesh(int rc_index)
    {
        if (_labels.Remove(rc_index, out var label) && label != null)
            label.SceneObject.Destroy();
    }

    public void DestroyAllHexGridWeightTextMesh()
    {
        foreach (var label in _labels.Values)
        {
            if (label != null)
                label.SceneObject.Destroy();
        }

        _labels.Clear();
    }

    internal string GetOneGridWeightTextContent(int rc_index)
    {
        var faction = _labelFaction;
        return Format(GetHexGridWeight(rc_index, faction))
            + "\n" + Format(GetHexGridStaticWeight(rc_index, faction))
            + "\n" + Format(GetHexGridDynamicWeight(rc_index, faction));

        static string Format(int weight) => weight < CANT_WALK_WEIGHT ? $"{weight}" : $"<color={ClosedColor}>{weight}</color>";
    }

    private void ShowLabels(int max_r, int max_c)
    {
        for (var r = 0; r <= max_r && r < GridSceneDefine.RENDER_ID_TRANS; r++)
        {
            for (var c = 0; c <= max_c && c < GridSceneDefine.RENDER_ID_TRANS; c++)
                ShowLabel(r, c);
        }
    }

    private void ShowLabel(int r, int c)
    {
        var cell = GridSceneDefine.GetDataIDByRC(r, c);
        if (GetHexGridWeight(cell, _labelFaction) <= SPACE_WEIGHT)
        {
            DelOneGridWeightTextMesh(cell);
            return;
        }

        if (!_labels.TryGetValue(cell, out var label) || label == null)
            _labels[cell] = label = MakeLabel(cell);
        label.Content = GetOneGridWeightTextContent(cell);
    }

    private void RefreshLabel(int rc_index)
    {
        if (!GetHexGridWeightTextMeshActive())
            return;

        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        ShowLabel(row, col);
    }

    private void RefreshLabels(HashSet<int> cells)
    {
        foreach (var cell in cells)
            RefreshLabel(cell);
    }

    private WorldText MakeLabel(int cell)
    {
        var place = new SceneObject($"{cell}").Transform;
        place.SetParent(FindLabelRoot().Transform, false);
        place.LocalPosition = HexCoordinates.RCIndexToWorld(cell);
        place.LocalEulerAngles = new Vector3(90, 0, 0);
        place.LocalScale = new Vector3(0.5f);

        var label = place.SceneObject.AddComponent<WorldText>();
        label.Color = Color.Black;
        label.Anchor = TextAlignment.MiddleCenter;
        label.Alignment = LineAlignment.Center;
        label.FontSize = 20;
        return label;
    }

    /// <summary>The object above all labels. It goes with its scene.</summary>
    private SceneObject FindLabelRoot()
    {
        if (_labelRoot == null)
        {
            _labelRoot = new SceneObject("hex_grid_weight_text_mesh_root");
            _labelRoot.Transform.Position = new Vector3(0, LabelHeight, 0);
        }

        return _labelRoot;
    }
}
