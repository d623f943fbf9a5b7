namespace Artwork;

/// <summary>The surface of a figure, skinned to its bones.</summary>
/// <remarks>Triangles of one surface share their vertices, so their shading is smooth.</remarks>
internal sealed partial class Body
{
    private readonly List<BodyCorner> _corners = [];
    private readonly List<int> _triangles = [];

    public IReadOnlyList<BodyCorner> Corners => _corners;

    /// <summary>Three vertex indices per triangle, clockwise from outside.</summary>
    public IReadOnlyList<int> Triangles => _triangles;

    /// <summary>Calculates the vertex normals for given positions.</summary>
    public Vector3[] NormalsOf(IReadOnlyList<Vector3> places)
    {
        var normals = new Vector3[places.Count];
        for (var i = 0; i < _triangles.Count; i += 3)
        {
            var (a, b, c) = (_triangles[i], _triangles[i + 1], _triangles[i + 2]);
            var normal = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }

        return Array.ConvertAll(normals, static normal => normal.LengthSquared() > 0 ? Vector3.Normalize(normal) : Vector3.UnitY);
    }

    /// <summary>The skinned vertex positions in a pose.</summary>
    public Vector3[] PlacesIn(Posture posture, IReadOnlyList<Bone> bones)
    {
        var transforms = bones.Select(bone => Matrix4x4.CreateTranslation(-bone.Place) * posture.PlaceOf(bone)).ToArray();
        return [.. _corners.Select(corner => Vector3.Lerp(
            Vector3.Transform(corner.Place, transforms[corner.Bone.Index]),
            Vector3.Transform(corner.Place, transforms[corner.Other.Index]),
            corner.Share))];
    }
}
