namespace Platform;

/// <summary>Builds the mesh of a canvas, and rebuilds it only after a change.</summary>
internal sealed partial class CanvasBatcher : IDisposable
{
    private readonly CanvasMesh _mesh = new();
    private readonly BatchBuilder _batchBuilder = new();
    private readonly List<CanvasBatch> _batches = [];
    private ShapeEntry[] _shapeEntries = [];
    private int _shapeEntryCount;
    private bool _isTreeStale = true;
    private bool _isMeshStale = true;

    /// <summary>Combined alpha of the canvas groups on the canvas's parents, at the last traversal.</summary>
    private float _outerAlpha;

    public IReadOnlyList<CanvasBatch> Batches => _batches;

    public void MarkTreeChanged() => _isTreeStale = true;

    public void MarkMeshStale() => _isMeshStale = true;

    /// <summary>Updates the mesh and its batches if anything has changed.</summary>
    public void Update(Canvas canvas)
    {
        // Canvas groups don't notify the canvases inside them, so a change of their alpha is detected here.
        var outerAlpha = GetOuterAlpha(canvas.Transform);
        if (_isTreeStale || outerAlpha != _outerAlpha)
        {
            (_isTreeStale, _outerAlpha) = (false, outerAlpha);
            CollectShapes(canvas);
        }
        else if (!_isMeshStale && !HaveTransformsChanged())
        {
            return;
        }

        _isMeshStale = false;
        WriteMesh(canvas);
    }

    /// <summary>Drops all data until the next call of <see cref="Update"/>.</summary>
    public void Clear()
    {
        if (_isTreeStale && _shapeEntryCount == 0)
            return;

        Array.Clear(_shapeEntries, 0, _shapeEntryCount);
        _shapeEntryCount = 0;
        _batches.Clear();
        ClearClips();
        _isTreeStale = true;
    }

    public void Dispose()
    {
        ClearClips();
        _mesh.Dispose();
    }

    private bool HaveTransformsChanged()
    {
        foreach (ref var entry in _shapeEntries.AsSpan(0, _shapeEntryCount))
        {
            if (entry.Transform.MatrixVersion != entry.MatrixVersion)
                return true;
        }

        foreach (var clip in _clips)
        {
            if (clip.MaskRect.MatrixVersion != clip.MatrixVersion)
                return true;
        }

        return false;
    }

    private void WriteMesh(Canvas canvas)
    {
        EnsureCapacity();
        var toPixels = canvas.WorldToPixels;
        var window = canvas.SizeInPixels;
        foreach (var clip in _clips)
            clip.UpdateVisibleArea(toPixels, new Rect(0, 0, window.X, window.Y));
        _batchBuilder.Begin(window);

        var vertexCount = 0;
        foreach (ref var entry in _shapeEntries.AsSpan(0, _shapeEntryCount))
        {
            entry.MatrixVersion = entry.Transform.MatrixVersion;
            entry.BatchIndex = -1;
            var matrix = entry.Transform.LocalToWorld * toPixels;
            entry.HitArea = Bounds2D.FromUIRect(entry.Item.UIRect, matrix);
            var isVisible = entry.DefinedMask == null;
            if (entry.Shape.IndexCount == 0 || (isVisible && entry.Alpha * entry.Item.Tint.a <= 0))
                continue;

            if (entry.Shape.Texture is AlphaTexture)
                SnapToPixels(ref matrix, canvas.ScaleFactor);

            var bounds = WriteVertices(entry, matrix, vertexCount);
            var clip = entry.ClipIndex < 0 ? new Rect(0, 0, window.X, window.Y) : _clips[entry.ClipIndex].VisibleArea;
            if (!Overlaps(bounds, clip))
                continue;

            entry.BatchIndex = isVisible
                ? _batchBuilder.Add(bounds, entry.Shape.Material, entry.Shape.Texture, entry.ClipIndex, entry.Shape.IndexCount)
                : _batchBuilder.AddMaskShape(entry.Shape.IndexCount);
            entry.FirstVertex = vertexCount;
            vertexCount += entry.Shape.VertexCount;
        }

        _mesh.UpdateMesh(vertexCount, WriteIndices());
    }

    private void EnsureCapacity()
    {
        var (vertices, indices, hasExtras) = (0, 0, false);
        foreach (ref var entry in _shapeEntries.AsSpan(0, _shapeEntryCount))
        {
            vertices += entry.Shape.VertexCount;
            indices += entry.Shape.IndexCount;
            hasExtras |= entry.Shape.HasExtraAttributes;
        }

        _mesh.EnsureCapacity(vertices, indices, hasExtras);
    }

    private Bounds2D WriteVertices(in ShapeEntry entry, in Matrix4x4 localToPixels, int firstVertex)
    {
        var tint = entry.Item.Tint.ToVector4() * new Vector4(1 / 255f);
        tint.W *= entry.Alpha;
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        var vertices = entry.Shape.Vertices;
        var positions = _mesh.Positions.Slice(firstVertex, vertices.Length);
        var uvs = _mesh.Uvs.Slice(firstVertex, vertices.Length);
        var colors = _mesh.Colors.Slice(firstVertex, vertices.Length);
        for (var i = 0; i < vertices.Length; i++)
        {
            ref readonly var vertex = ref vertices[i];
            var position = vertex.Position;
            var pixel = new Vector2(
                position.X * localToPixels.M11 + position.Y * localToPixels.M21 + position.Z * localToPixels.M31 + localToPixels.M41,
                position.X * localToPixels.M12 + position.Y * localToPixels.M22 + position.Z * localToPixels.M32 + localToPixels.M42);
            min = Vector2.Min(min, pixel);
            max = Vector2.Max(max, pixel);
            positions[i] = new Vector3(pixel, 0);
            uvs[i] = vertex.Uv;
            var color = vertex.Color;

            // Only the shape of a mask matters, not its color.
            colors[i] = entry.DefinedMask == null ? new Vector4(color.r, color.g, color.b, color.a) * tint : Vector4.One;
        }

        _mesh.SetExtraAttributes(entry.Shape, firstVertex);
        return new Bounds2D(min, max);
    }

    /// <summary>Writes the triangles batch by batch. Returns the number of indices.</summary>
    private int WriteIndices()
    {
        _batchBuilder.BuildBatches(_batches, _mesh.Mesh, _clips);
        var indexCount = 0;
        foreach (ref var entry in _shapeEntries.AsSpan(0, _shapeEntryCount))
        {
            if (entry.BatchIndex < 0)
                continue;

            var indices = entry.Shape.Indices;
            var first = _batchBuilder.ReserveIndices(entry.BatchIndex, indices.Length);
            entry.DefinedMask?.SetShape(_mesh.Mesh, first, entry.Shape);
            var target = _mesh.Indices.Slice(first, indices.Length);
            for (var i = 0; i < indices.Length; i++)
                target[i] = indices[i] + entry.FirstVertex;
            indexCount += indices.Length;
        }

        return indexCount;
    }

    /// <summary>Aligns text to whole pixels, for which its glyphs were rasterized. Leaves rotated and scaled text alone.</summary>
    private static void SnapToPixels(ref Matrix4x4 matrix, float scale)
    {
        const float Tolerance = 1e-4f;
        if (MathF.Abs(matrix.M12) > Tolerance || MathF.Abs(matrix.M21) > Tolerance
            || MathF.Abs(matrix.M11 - scale) > Tolerance || MathF.Abs(matrix.M22 - scale) > Tolerance)
        {
            return;
        }

        matrix.M41 = MathF.Floor(matrix.M41 + 0.5f);
        matrix.M42 = MathF.Floor(matrix.M42 + 0.5f);
    }

    private static bool Overlaps(in Bounds2D bounds, in Rect rect) =>
        rect.width > 0 && rect.height > 0 && bounds.Max.X > rect.x && bounds.Min.X < rect.XMax && bounds.Max.Y > rect.y && bounds.Min.Y < rect.YMax;

    /// <summary>A shape that is drawn, or that defines a mask.</summary>
    private struct ShapeEntry
    {
        public CanvasItem Item;
        public CanvasShape Shape;
        public Transform Transform;
        public int MatrixVersion;
        public float Alpha;
        public int ClipIndex;

        /// <summary>The clip for hit testing. A mask's own graphic can only be hit within the mask's shape.</summary>
        public int HitClipIndex;
        public int BatchIndex;
        public int FirstVertex;

        /// <summary>The mask whose shape this is; null for shapes that are drawn.</summary>
        public CanvasMask? DefinedMask;

        /// <summary>Bounding box of the element's rectangle in window pixels, for hit testing.</summary>
        public Bounds2D HitArea;
    }
}
