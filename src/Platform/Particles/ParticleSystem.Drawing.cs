namespace Platform;

public sealed partial class ParticleSystem
{
    public override Bounds WorldBounds
    {
        get
        {
            if (ParticleCount == 0)
                return new Bounds(Transform.Position, Vector3.Zero);

            var bounds = Bounds.FromMinMax(_boundsMin, _boundsMax);
            if (!UsesWorldSpace)
                bounds = bounds.Transform(Transform.LocalToWorld);
            return bounds with { Extents = bounds.Extents + new Vector3(StartSize * AverageScale) };
        }
    }

    private float AverageScale => Vector3.Dot(Vector3.Abs(Transform.WorldScale), Vector3.One) / 3;

    internal override void Write(QuadMesh quads, Camera camera)
    {
        var vertices = quads.AddQuads(ParticleCount);
        var toWorld = UsesWorldSpace ? Matrix4x4.Identity : Transform.LocalToWorld;
        var (right, up) = (camera.Transform.Right, camera.Transform.Up);
        var half = AverageScale / 2;
        for (var i = 0; i < ParticleCount; i++)
        {
            ref readonly var particle = ref _particles[i];
            var size = particle.Size * _curves.EvaluateSize(particle.NormalizedAge) * half;
            var center = Vector3.Transform(particle.Position, toWorld);
            var (x, y) = (right * size, up * size);
            if (Stretch > 0)
                (x, y) = GetStretchedAxes(Vector3.TransformNormal(particle.Velocity, toWorld), camera, center, size);
            else if (particle.Rotation != 0)
                (x, y) = Rotate(x, y, particle.Rotation);

            var first = i * 4;
            var positions = vertices.Positions.Slice(first, 4);
            positions[0] = center - x - y;
            positions[1] = center - x + y;
            positions[2] = center + x + y;
            positions[3] = center + x - y;
            var uvs = vertices.Uvs.Slice(first, 4);
            uvs[0] = default;
            uvs[1] = new Vector2(0, 1);
            uvs[2] = new Vector2(1, 1);
            uvs[3] = new Vector2(1, 0);
            vertices.Colors.Slice(first, 4).Fill(_curves.EvaluateColor(particle.NormalizedAge));
        }
    }

    private static (Vector3 X, Vector3 Y) Rotate(Vector3 x, Vector3 y, float angle)
    {
        var (sine, cosine) = MathF.SinCos(angle);
        return (x * cosine + y * sine, y * cosine - x * sine);
    }

    /// <summary>
    /// For a particle that is stretched along its velocity, returns the vectors from its center to its side and to its end.
    /// </summary>
    private (Vector3 X, Vector3 Y) GetStretchedAxes(Vector3 velocity, Camera camera, Vector3 center, float size)
    {
        var along = velocity.ToDirection();
        if (along == Vector3.Zero)
            along = camera.Transform.Up;

        var toCamera = camera.IsOrthographic ? -camera.Transform.Forward : camera.Transform.Position - center;
        var side = Vector3.Cross(along, toCamera).ToDirection();
        return (side * size, along * size + velocity * (Stretch / 2));
    }
}
