namespace Artwork;

/// <summary>
/// What is seen of a figure: surfaces whose corners hang on bones. Corners of one surface share the light, which makes it look round.
/// </summary>
internal sealed partial class Body
{
    private readonly List<BodyCorner> _corners = [];
    private readonly List<int> _triangles = [];

    public IReadOnlyList<BodyCorner> Corners => _corners;

    /// <summary>Three corners each; clockwise from outside.</summary>
    public IReadOnlyList<int> Triangles => _triangles;

    /// <summary>Directions of the corners, worked out from places.</summary>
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

    /// <summary>Where all corners are when the figure holds itself so.</summary>
    public Vector3[] PlacesIn(Posture posture, IReadOnlyList<Bone> bones)
    {
        var ways = bones.Select(bone => Matrix4x4.CreateTranslation(-bone.Place) * posture.PlaceOf(bone)).ToArray();
        return [.. _corners.Select(corner => Vector3.Lerp(
            Vector3.Transform(corner.Place, ways[corner.Bone.Index]),
            Vector3.Transform(corner.Place, ways[corner.Other.Index]),
            corner.Share))];
    }
}
