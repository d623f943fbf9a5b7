namespace GameEngine.SceneNS;

/// <summary>Adds the rectangles and hexagons of overlays to a mesh.</summary>
internal static class MeshBatchExtensions
{
    /// <summary>
    /// For each edge of a cell, the part of the cell's bounding rectangle that shows the edge. The parts form a grid of three columns and
    /// two rows.
    /// </summary>
    private static readonly Rect[] s_edgeRects =
    [
        new(3.732f, 0, 1.538f, 2), new(1.538f, 0, 2.174f, 2), new(0, 0, 1.538f, 2),
        new(0, 2, 1.538f, 2), new(1.538f, 2, 2.174f, 2), new(3.732f, 2, 1.538f, 2),
    ];

    /// <summary>The rectangles from <see cref="s_edgeRects"/>, in UV coordinates of the hexagon's texture.</summary>
    private static readonly Rect[] s_edgeUvRects =
    [
        new(0.707f, 0, 0.293f, 0.5f), new(0.293f, 0, 0.414f, 0.5f), new(0, 0, 0.293f, 0.5f),
        new(0, 0.5f, 0.293f, 0.5f), new(0.293f, 0.5f, 0.414f, 0.5f), new(0.707f, 0.5f, 0.293f, 0.5f),
    ];

    /// <summary>
    /// For each edge, the rectangles by which its line is extended into the parts of the next and the previous edge, or null. An extension
    /// is only drawn if that edge has no line of its own.
    /// </summary>
    private static readonly (Rect? Next, Rect? Previous)[] s_edgeExtensions =
    [
        (null, new(4.35f, 2, 0.9f, 0.2f)), (new(1.25f, 0, 0.288f, 0.9f), new(3.712f, 0, 0.288f, 0.9f)), (new(0, 2, 0.9f, 0.2f), null),
        (null, new(0, 1.8f, 0.9f, 0.2f)), (new(3.712f, 3.1f, 0.288f, 0.9f), new(1.25f, 3.1f, 0.288f, 0.9f)), (new(4.35f, 1.8f, 0.9f, 0.2f), null),
    ];

    private static readonly Rect s_cellRect = new(0, 0, HexShape.Width, HexShape.Height);
    private static readonly Rect s_fullUvRect = new(0, 0, 1, 1);

    /// <param name="origin">The origin of the cell's bounding rectangle, see <see cref="HexShape.GetOrigin"/>.</param>
    public static void AddCell(this MeshBatch batch, Vector2 origin, float height, in Vector4 color) =>
        batch.AddCell(origin, height, s_fullUvRect, color);

    /// <param name="uvRect">The part of the texture to show, in UV coordinates.</param>
    public static void AddCell(this MeshBatch batch, Vector2 origin, float height, in Rect uvRect, in Vector4 color) =>
        batch.Add(origin, height, s_cellRect, uvRect, color);

    /// <param name="edgeMask">A bit for each edge to outline.</param>
    public static void AddOutline(this MeshBatch batch, Vector2 origin, float height, int edgeMask, in Vector4 color)
    {
        for (var edge = HexShape.SideCount - 1; edge >= 0; edge--)
        {
            if (!HexShape.HasEdge(edgeMask, edge))
                continue;

            batch.Add(origin, height, s_edgeRects[edge], s_edgeUvRects[edge], color);
            if (!HexShape.HasEdge(edgeMask, edge + 1))
                AddExtension(s_edgeExtensions[edge].Next, color);
            if (!HexShape.HasEdge(edgeMask, edge - 1))
                AddExtension(s_edgeExtensions[edge].Previous, color);
        }

        void AddExtension(Rect? extension, in Vector4 color)
        {
            if (extension is { } part)
                batch.Add(origin, height, part,
                    new(part.x / s_cellRect.width, part.y / s_cellRect.height,
                        part.width / s_cellRect.width, part.height / s_cellRect.height), color);
        }
    }

    /// <summary>Adds a hexagon at height 0 and returns the index of its first vertex.</summary>
    /// <param name="overlap">How far the hexagon extends into its neighbors, in world units.</param>
    public static int AddHexagon(this MeshBatch batch, int row, int col, float overlap)
    {
        var origin = HexShape.GetOrigin(row, col);
        var first = batch.Add();
        var vertices = batch.GetVertices(first);
        for (var corner = 0; corner < vertices.Length; corner++)
        {
            var position = HexShape.GetCorner(corner);
            if (position.Y != HexShape.Center.Y)
                position.X += position.X > HexShape.Center.X ? overlap : -overlap;
            vertices[corner] = new Vector3(origin.X + position.X, 0, origin.Y + position.Y);
        }

        return first;
    }

    private static void Add(this MeshBatch batch, Vector2 origin, float height, in Rect part, in Rect uv, in Vector4 color)
    {
        var first = batch.Add();
        var (left, low) = (origin.X + part.x, origin.Y + part.y);
        var (right, high) = (left + part.width, low + part.height);
        var vertices = batch.GetVertices(first);
        vertices[3] = new Vector3(right, height, high);
        vertices[0] = new Vector3(left, height, low);
        vertices[1] = new Vector3(right, height, low);
        vertices[2] = new Vector3(left, height, high);
        var uvs = batch.GetUvs(0, first);
        uvs[3] = new Vector2(uv.x + uv.width, uv.y + uv.height);
        uvs[0] = new Vector2(uv.x, uv.y);
        uvs[1] = new Vector2(uv.x + uv.width, uv.y);
        uvs[2] = new Vector2(uv.x, uv.y + uv.height);
        batch.GetColors(first).Fill(color);
    }
}
