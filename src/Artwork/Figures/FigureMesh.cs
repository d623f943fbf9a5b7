namespace Artwork;

/// <summary>The surface of a figure, skinned to its bones.</summary>
/// <remarks>The triangles of a tube share their vertices, so its shading is smooth.</remarks>
internal sealed class FigureMesh
{
    private readonly List<SkinnedVertex> _vertices = [];
    private readonly List<int> _triangles = [];

    public IReadOnlyList<SkinnedVertex> Vertices => _vertices;

    /// <summary>Three vertex indices per triangle, clockwise from outside.</summary>
    public IReadOnlyList<int> Triangles => _triangles;

    /// <summary>Returns a normal for each vertex: the average of its triangles, weighted by their area.</summary>
    public Vector3[] GetNormals(IReadOnlyList<Vector3> positions)
    {
        var normals = new Vector3[positions.Count];
        for (var i = 0; i < _triangles.Count; i += 3)
        {
            var (a, b, c) = (_triangles[i], _triangles[i + 1], _triangles[i + 2]);
            var normal = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }

        return Array.ConvertAll(normals, static normal => normal.LengthSquared() > 0 ? Vector3.Normalize(normal) : Vector3.UnitY);
    }

    /// <summary>The skinned vertex positions in a pose.</summary>
    public Vector3[] GetVertexPositions(SkeletonPose pose, IReadOnlyList<Bone> bones)
    {
        var transforms = bones.Select(bone => Matrix4x4.CreateTranslation(-bone.Position) * pose.GetTransform(bone)).ToArray();
        return [.. _vertices.Select(vertex => Vector3.Lerp(
            Vector3.Transform(vertex.Position, transforms[vertex.Bone.Index]),
            Vector3.Transform(vertex.Position, transforms[vertex.OtherBone.Index]),
            vertex.Weight))];
    }

    /// <summary>Adds a tube along several rings, such as a limb, a torso, a head or a shaft.</summary>
    /// <param name="sides">Vertices per ring; 3 is enough for a shaft, 6 for a torso.</param>
    public void AddTube(Paint paint, int sides, params Ring[] rings)
    {
        var firstTriangle = _triangles.Count;
        var across = GetPerpendicularAxes(rings[^1].Center - rings[0].Center);
        var (before, beforeCount) = (0, 0);

        // Four sides face forward, back, left and right. With more sides, there is a vertex on the left and on the right.
        var shift = sides == 4 ? 0.5f : 0;
        foreach (var ring in rings)
        {
            var (first, count) = (_vertices.Count, ring.HalfWidth == 0 ? 1 : sides);
            for (var i = 0; i < count; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * (i + shift) / sides);
                var position = ring.Center + across.Side * (cos * ring.HalfWidth)
                    + across.Front * (sin * (ring.HalfDepth ?? ring.HalfWidth));
                var other = ring.GetOtherBone(position);
                _vertices.Add(new SkinnedVertex(
                    position, ring.Bone, other ?? ring.Bone, other == null ? 0 : ring.Weight, paint, ring.Shade));
            }

            if (beforeCount > 0)
                ConnectRings(before, beforeCount, first, count, sides);
            (before, beforeCount) = (first, count);
        }

        FixWinding(firstTriangle);
    }

    /// <summary>Adds a thin plate that is visible from both sides, such as a shield or a flag.</summary>
    /// <param name="center">The center of the plate. If it is outside the plane of the outline, the plate bulges.</param>
    /// <param name="outline">Clockwise as seen from the front.</param>
    public void AddPlate(Paint front, Paint back, Bone bone, Vector3 center, params Vector3[] outline)
    {
        foreach (var (paint, isBack) in new[] { (front, false), (back, true) })
        {
            var first = _vertices.Count;
            _vertices.Add(new SkinnedVertex(center, bone, bone, 0, paint, 1.1f));
            _vertices.AddRange(outline.Select(position => new SkinnedVertex(position, bone, bone, 0, paint, 0.9f)));
            for (var i = 0; i < outline.Length; i++)
            {
                var (a, b) = (first + 1 + i, first + 1 + (i + 1) % outline.Length);
                _triangles.AddRange(isBack ? [first, b, a] : [first, a, b]);
            }
        }
    }

    /// <summary>Adds a patch on top of another surface, such as an eye or a badge. It is only visible from the front.</summary>
    /// <param name="outline">Clockwise as seen from the front.</param>
    public void AddPatch(Paint paint, Bone bone, params Vector3[] outline)
    {
        var first = _vertices.Count;
        _vertices.AddRange(outline.Select(position => new SkinnedVertex(position, bone, bone, 0, paint, 1)));
        for (var i = 2; i < outline.Length; i++)
            _triangles.AddRange([first, first + i - 1, first + i]);
    }

    /// <summary>Adds a box with sharp edges.</summary>
    public void AddBox(Paint paint, Bone bone, Vector3 center, Vector3 size)
    {
        foreach (var side in new[] { Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ })
        {
            var (right, up) = (new Vector3(side.Z, side.X, side.Y) * size / 2, new Vector3(side.Y, side.Z, side.X) * size / 2);
            foreach (var normal in new[] { side, -side })
            {
                var (first, firstTriangle, faceCenter) = (_vertices.Count, _triangles.Count, center + normal * size / 2);
                var shade = 1 + 0.12f * normal.Y;
                foreach (var position in new[] { faceCenter - right - up, faceCenter - right + up, faceCenter + right + up, faceCenter + right - up })
                    _vertices.Add(new SkinnedVertex(position, bone, bone, 0, paint, shade));
                _triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                FixWinding(firstTriangle, center);
            }
        }
    }

    /// <summary>Returns two axes perpendicular to the direction of a limb.</summary>
    private static (Vector3 Side, Vector3 Front) GetPerpendicularAxes(Vector3 axis)
    {
        var direction = Vector3.Normalize(axis);
        var side = MathF.Abs(direction.X) < 0.8f ? Vector3.UnitX : Vector3.UnitY;
        side = Vector3.Normalize(side - direction * Vector3.Dot(side, direction));
        return (side, Vector3.Cross(direction, side));
    }

    private void ConnectRings(int lowerStart, int lowerCount, int upperStart, int upperCount, int sides)
    {
        for (var i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            var (a, b, c, d) =
                (lowerStart + i % lowerCount, lowerStart + next % lowerCount, upperStart + i % upperCount, upperStart + next % upperCount);
            if (lowerCount > 1)
                _triangles.AddRange([a, b, d]);
            if (upperCount > 1)
                _triangles.AddRange([a, d, c]);
        }
    }

    /// <summary>Flips the newest triangles if they face inwards.</summary>
    private void FixWinding(int firstIndex, Vector3? innerPoint = null)
    {
        var positions = _triangles.Skip(firstIndex).Select(index => _vertices[index].Position).ToArray();
        var center = innerPoint ?? positions.Aggregate(Vector3.Add) / positions.Length;
        var volume = 0f;
        for (var i = 0; i < positions.Length; i += 3)
            volume += Vector3.Dot(Vector3.Cross(positions[i + 1] - positions[i], positions[i + 2] - positions[i]), positions[i] - center);

        for (var i = firstIndex; volume < 0 && i < _triangles.Count; i += 3)
            (_triangles[i + 1], _triangles[i + 2]) = (_triangles[i + 2], _triangles[i + 1]);
    }
}

/// <param name="Position">The position in the bind pose.</param>
/// <param name="OtherBone">A second bone that moves the vertex.</param>
/// <param name="Weight">The weight of the second bone, from 0 to 1.</param>
/// <param name="Shade">Brightness; 1 keeps the color of the paint.</param>
internal readonly record struct SkinnedVertex(Vector3 Position, Bone Bone, Bone OtherBone, float Weight, Paint Paint, float Shade);
