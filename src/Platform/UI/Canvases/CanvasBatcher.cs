namespace Platform;

/// <summary>Builds the mesh of a canvas, and rebuilds it only after a change.</summary>
internal sealed partial class CanvasBatcher : IDisposable
{
    private readonly CanvasMesh _mesh = new();
    private readonly BatchPlan _plan = new();
    private readonly List<CanvasBatch> _batches = [];
    private Entry[] _entries = [];
    private int _entryCount;
    private bool _isTreeStale = true;
    private bool _isStale = true;

    /// <summary>Combined alpha of the groups above the canvas, at the last traversal.</summary>
    private float _outerAlpha;

    public IReadOnlyList<CanvasBatch> Batches => _batches;

    public void MarkTreeChanged() => _isTreeStale = true;

    public void MarkChanged() => _isStale = true;

    /// <summary>Updates the mesh and its batches if anything has changed.</summary>
    public void Update(Canvas canvas)
    {
        // A group only notifies the canvas above it, not the canvases below it.
        var outerAlpha = GetOuterAlpha(canvas.Transform);
        if (_isTreeStale || outerAlpha != _outerAlpha)
        {
            (_isTreeStale, _outerAlpha) = (false, outerAlpha);
            Collect(canvas);
        }
        else if (!_isStale && !HasMoved())
        {
            return;
        }

        _isStale = false;
        Write(canvas);
    }

    /// <summary>Drops all data until the next call of <see cref="Update"/>.</summary>
    public void Clear()
    {
        if (_isTreeStale && _entryCount == 0)
            return;

        Array.Clear(_entries, 0, _entryCount);
        _entryCount = 0;
        _batches.Clear();
        ClearClips();
        _isTreeStale = true;
    }

    public void Dispose()
    {
        ClearClips();
        _mesh.Dispose();
    }

    private bool HasMoved()
    {
        foreach (ref var entry in _entries.AsSpan(0, _entryCount))
        {
            if (entry.Transform.MatrixVersion != entry.MatrixVersion)
                return true;
        }

        foreach (var clip in _clips)
        {
            if (clip.Rect.MatrixVersion != clip.MatrixVersion)
                return true;
        }

        return false;
    }

    private void Write(Canvas canvas)
    {
        EnsureCapacity();
        var toPixels = canvas.WorldToPixels;
        var window = canvas.PixelSize;
        foreach (var clip in _clips)
            clip.UpdatePixelArea(toPixels, new Rect(0, 0, window.X, window.Y));
        _plan.Begin(window);

        var vertexCount = 0;
        foreach (ref var entry in _entries.AsSpan(0, _entryCount))
        {
            entry.MatrixVersion = entry.Transform.MatrixVersion;
            entry.Batch = -1;
            var matrix = entry.Transform.LocalToWorld * toPixels;
            entry.Area = GetBoundingBox(entry.Item.UIRect.Rect, matrix);
            var isVisible = entry.Mask == null;
            if (entry.Shape.IndexCount == 0 || (isVisible && entry.Alpha * entry.Item.Tint.a <= 0))
                continue;

            if (entry.Shape.Texture is AlphaTexture)
                SnapToPixels(ref matrix, canvas.ScaleFactor);

            var bounds = WriteVertices(entry, matrix, vertexCount);
            var clip = entry.Clip < 0 ? new Rect(0, 0, window.X, window.Y) : _clips[entry.Clip].PixelArea;
            if (!Overlaps(bounds, clip))
                continue;

            entry.Batch = isVisible
                ? _plan.Add(bounds, entry.Shape.Material, entry.Shape.Texture, entry.Clip, entry.Shape.IndexCount)
                : _plan.AddInvisible(entry.Shape.IndexCount);
            entry.FirstVertex = vertexCount;
            vertexCount += entry.Shape.VertexCount;
        }

        _mesh.Finish(vertexCount, WriteIndices());
    }

    private void EnsureCapacity()
    {
        var (vertices, indices, hasExtras) = (0, 0, false);
        foreach (ref var entry in _entries.AsSpan(0, _entryCount))
        {
            vertices += entry.Shape.VertexCount;
            indices += entry.Shape.IndexCount;
            hasExtras |= entry.Shape.HasExtras;
        }

        _mesh.Begin(vertices, indices, hasExtras);
    }

    private PixelBounds WriteVertices(in Entry entry, in Matrix4x4 matrix, int first)
    {
        var tint = entry.Item.Tint.ToVector4() * new Vector4(1 / 255f);
        tint.W *= entry.Alpha;
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        var vertices = entry.Shape.Vertices;
        var positions = _mesh.Positions.Slice(first, vertices.Length);
        var uvs = _mesh.Uvs.Slice(first, vertices.Length);
        var colors = _mesh.Colors.Slice(first, vertices.Length);
        for (var i = 0; i < vertices.Length; i++)
        {
            ref readonly var vertex = ref vertices[i];
            var position = vertex.Position;
            var pixel = new Vector2(
                position.X * matrix.M11 + position.Y * matrix.M21 + position.Z * matrix.M31 + matrix.M41,
                position.X * matrix.M12 + position.Y * matrix.M22 + position.Z * matrix.M32 + matrix.M42);
            min = Vector2.Min(min, pixel);
            max = Vector2.Max(max, pixel);
            positions[i] = new Vector3(pixel, 0);
            uvs[i] = vertex.Uv;
            var color = vertex.Color;

            // Only the shape of a mask matters, not its color.
            colors[i] = entry.Mask == null ? new Vector4(color.r, color.g, color.b, color.a) * tint : Vector4.One;
        }

        _mesh.SetExtras(entry.Shape, first);
        return new PixelBounds(min, max);
    }

    /// <summary>Writes the triangles batch by batch. Returns the number of indices.</summary>
    private int WriteIndices()
    {
        _plan.Finish(_batches, _mesh.Mesh, _clips);
        var indexCount = 0;
        foreach (ref var entry in _entries.AsSpan(0, _entryCount))
        {
            if (entry.Batch < 0)
                continue;

            var indices = entry.Shape.Indices;
            var first = _plan.ReserveIndices(entry.Batch, indices.Length);
            entry.Mask?.SetShape(_mesh.Mesh, first, entry.Shape);
            var target = _mesh.Indices.Slice(first, indices.Length);
            for (var i = 0; i < indices.Length; i++)
                target[i] = indices[i] + entry.FirstVertex;
            indexCount += indices.Length;
        }

        return indexCount;
    }

    private static Rect GetBoundingBox(Rect rect, in Matrix4x4 matrix)
    {
        var corner = Vector2.Transform(rect.Position, matrix);
        var across = new Vector2(matrix.M11, matrix.M12) * rect.width;
        var up = new Vector2(matrix.M21, matrix.M22) * rect.height;
        var min = corner + Vector2.Min(across, Vector2.Zero) + Vector2.Min(up, Vector2.Zero);
        var max = corner + Vector2.Max(across, Vector2.Zero) + Vector2.Max(up, Vector2.Zero);
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>Moves text to whole pixels, for which its glyphs were drawn. Leaves rotated and scaled text alone.</summary>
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

    private static bool Overlaps(in PixelBounds bounds, in Rect rect) =>
        rect.width > 0 && rect.height > 0 && bounds.Max.X > rect.x && bounds.Min.X < rect.XMax && bounds.Max.Y > rect.y && bounds.Min.Y < rect.YMax;

    /// <summary>A shape in draw order.</summary>
    private struct Entry
    {
        public CanvasItem Item;
        public CanvasShape Shape;
        public Transform Transform;
        public int MatrixVersion;
        public float Alpha;
        public int Clip;

        /// <summary>The clip for hit testing. A mask's own graphic can only be hit within the mask's shape.</summary>
        public int HitClip;
        public int Batch;
        public int FirstVertex;

        /// <summary>The mask whose shape this is; null for shapes that are drawn.</summary>
        public CanvasMask? Mask;

        /// <summary>Bounding box of the element's rectangle in window pixels, for hit testing.</summary>
        public Rect Area;
    }
}
