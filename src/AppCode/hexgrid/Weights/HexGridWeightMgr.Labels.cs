namespace GameEngine.SceneNS;

// Debug labels that show the weights of cells for one faction. Cells with the default weight have no label.
public sealed partial class HexGridWeightMgr
{
    private const string ClosedColor = "#FF0000FF";

    /// <summary>High enough that the terrain and the colored fields on it don't hide the labels.</summary>
    private const float LabelHeight = 0.5f;

    private readonly Dictionary<int, WorldText> _labels = [];
    private SceneObject? _labelRoot;
    private double _labelFaction;

    /// <summary>Whether the labels are visible. They are destroyed with their scene.</summary>
    public bool GetHexGridWeightTextMeshActive() =>
        _labelRoot != null && _labelRoot.ActiveSelf;

    /// <summary>Shows labels from cell (0, 0) up to the given row and column, or hides all labels.</summary>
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
            _labels[cell] = label = CreateLabel(cell);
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

    private WorldText CreateLabel(int cell)
    {
        var transform = new SceneObject($"{cell}").Transform;
        transform.SetParent(FindLabelRoot().Transform, false);
        transform.LocalPosition = HexCoordinates.RCIndexToWorld(cell);
        transform.LocalEulerAngles = new Vector3(90, 0, 0);
        transform.LocalScale = new Vector3(0.5f);

        var label = transform.SceneObject.AddComponent<WorldText>();
        label.Color = Color.Black;
        label.Anchor = TextAlignment.MiddleCenter;
        label.Alignment = LineAlignment.Center;
        label.FontSize = 20;
        return label;
    }

    /// <summary>Returns the parent object of all labels, and creates it if the scene has none.</summary>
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
