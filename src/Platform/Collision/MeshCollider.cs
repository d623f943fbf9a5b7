namespace Platform;

/// <summary>A mesh that rays hit from the sides that cameras see.</summary>
public sealed class MeshCollider : Collider
{
    private readonly BoxTree _tree = new();
    private Mesh? _sorted;
    private int _sortedVersion;

    [Saved]
    public Mesh? Mesh
    {
        get;
        set => SetShape(ref field, value);
    }

    private protected override Bounds LocalBounds => Mesh == null ? default : Mesh.Bounds;

    private protected override bool Meets(Vector3 origin, Vector3 direction, out float distance)
    {
        var search = new Search(new RayPath(origin, direction), Mesh);
        if (Mesh != null && Mesh.IsWhole)
        {
            Sort(Mesh);
            _tree.Search(ref search);
        }

        distance = search.Reach;
        return distance < float.PositiveInfinity;
    }

    private void Sort(Mesh mesh)
    {
        if (_sorted == mesh && _sortedVersion == mesh.Version)
            return;

        var corners = mesh.Triangles;
        var places = mesh.Vertices;
        var boxes = new Bounds[corners.Length / 3];
        for (var i = 0; i < boxes.Length; i++)
        {
            var (a, b, c) = (places[corners[i * 3]], places[corners[i * 3 + 1]], places[corners[i * 3 + 2]]);
            boxes[i] = Bounds.Between(Vector3.Min(Vector3.Min(a, b), c), Vector3.Max(Vector3.Max(a, b), c));
        }

        _tree.Build(boxes);
        (_sorted, _sortedVersion) = (mesh, mesh.Version);
    }

    private struct Search(RayPath ray, Mesh? mesh) : IBoxSearch
    {
        public float Reach { get; private set; } = float.PositiveInfinity;

        public readonly float DistanceTo(Vector3 min, Vector3 max) => ray.DistanceTo(min, max);

        public void Visit(int item)
        {
            var corners = mesh!.Triangles.Slice(item * 3, 3);
            var places = mesh.Vertices;
            var corner = places[corners[0]];
            var (one, other) = (places[corners[1]] - corner, places[corners[2]] - corner);

            // The triangle's normal has a length of twice its area.
            var normal = Vector3.Cross(one, other);
            var facing = -Vector3.Dot(normal, ray.Direction);
            if (facing <= 0)
                return;

            var from = ray.Origin - corner;
            var turned = Vector3.Cross(from, ray.Direction);
            var (u, v) = (Vector3.Dot(other, turned), -Vector3.Dot(one, turned));
            var distance = Vector3.Dot(from, normal) / facing;
            if (u >= 0 && v >= 0 && u + v <= facing && distance >= 0 && distance < Reach)
                Reach = distance;
        }
    }
}
