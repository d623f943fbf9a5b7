namespace Platform;

/// <summary>A soft dark disc at the point where the object's forward axis meets the ground.</summary>
public sealed class ProjectedShadow : Renderer
{
    private const int SegmentCount = 24;

    private Mesh? _disc;

    [Saved]
    public float Radius { get; set; } = 4;

    /// <summary>The color in the center. It fades out toward the edge.</summary>
    [Saved]
    public Color Color { get; set; } = new(0, 0, 0, 0.35f);

    /// <summary>The y coordinate of the flat ground.</summary>
    [Saved]
    public float GroundHeight { get; set; } = 0.05f;

    public override Bounds WorldBounds => new(GroundPoint, new Vector3(Radius, 0, Radius));

    private Vector3 GroundPoint
    {
        get
        {
            var position = Transform.Position;
            var forward = Transform.Forward;
            var distance = forward.Y < 0 ? (GroundHeight - position.Y) / forward.Y : 0;
            return (position + forward * distance) with { Y = GroundHeight };
        }
    }

    /// <summary>Rebuilds the shadow when it is next drawn. Call this after changing its radius or color.</summary>
    public void Invalidate()
    {
        if (_disc != null)
            _disc.DestroyNow();
    }

    protected internal override void OnDestroyed() => Invalidate();

    internal override void CollectDraws(Camera camera, DrawQueue queue)
    {
        if (_disc == null)
            _disc = CreateDisc();
        queue.Add(this, _disc, 0, _disc.Triangles.Length, GetSubmeshMaterial(0), Matrix4x4.CreateTranslation(GroundPoint));
    }

    private Mesh CreateDisc()
    {
        var points = new Vector3[SegmentCount + 1];
        var colors = new Vector4[SegmentCount + 1];
        var triangles = new int[SegmentCount * 3];
        colors[SegmentCount] = Color.ToVector4();
        for (var i = 0; i < SegmentCount; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / SegmentCount);
            points[i] = new Vector3(sine, 0, cosine) * Radius;
            colors[i] = Color.ToVector4() with { W = 0 };
            (triangles[i * 3], triangles[i * 3 + 1], triangles[i * 3 + 2]) = (SegmentCount, i, (i + 1) % SegmentCount);
        }

        var disc = new Mesh { Name = "Shadow" };
        disc.SetVertices(points);
        disc.SetColors(colors);
        disc.SetTriangles(triangles);
        return disc;
    }
}
