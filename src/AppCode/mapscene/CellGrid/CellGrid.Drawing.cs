namespace GameEngine.SceneNS;

// One mesh draws both the lines and the colors. Its texture coordinates are 0 at a cell's edge and 1 in its center.
public sealed partial class CellGrid
{
    private readonly Mesh _mesh = new();
    private PieceMesh? _pieces;
    private bool _isStale;

    protected override void OnCreated() => GetComponent<MeshRenderer>()!.Mesh = _mesh;

    protected override void OnDestroyed() => _mesh.DestroyNow();

    void ILateStep.LateStep(in FrameTime time)
    {
        if (!_isStale)
            return;

        _isStale = false;
        _pieces ??= new PieceMesh(_mesh, _shape.Corners + 1, MakeFan(_shape.Corners));
        _pieces.Clear();
        for (var index = 0; index < _colors.Length; index++)
            AddCell(_pieces, GetCell(index), _colors[index]);
        _pieces.Apply();
    }

    private static int[] MakeFan(int corners) =>
        [.. Enumerable.Range(0, corners).SelectMany(corner => new[] { corners, corner, (corner + 1) % corners })];

    private void AddCell(PieceMesh pieces, GridRCInfo cell, Color color)
    {
        var first = pieces.Add();
        var vertices = pieces.Vertices(first);
        var middle = Vector3.Zero;
        for (var corner = 0; corner < _shape.Corners; corner++)
        {
            var position = _shape.Corner(cell.row, cell.col, corner) / new Vector2(_cols, _rows) - new Vector2(0.5f);
            vertices[corner] = new Vector3(position, 0);
            middle += vertices[corner] / _shape.Corners;
        }

        vertices[^1] = middle;
        var uvs = pieces.Uvs(0, first);
        uvs.Clear();
        uvs[^1] = Vector2.One;
        pieces.Colors(first).Fill(color.ToVector4());
    }
}
