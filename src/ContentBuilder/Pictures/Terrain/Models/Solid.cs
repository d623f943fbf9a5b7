using System.Globalization;
using System.Text;

namespace ContentBuilder;

/// <summary>A body of coloured triangles, in world units, whose foot stands at height 0.</summary>
internal sealed partial class Solid
{
    /// <summary>How far a shadow falls for each unit of height: the map's sun stands in the upper left.</summary>
    private static readonly Vector3 s_shadowWay = new(0.55f, 0, -0.55f);

    private readonly List<Corner> _corners = [];

    /// <summary>Where each body that was put into this one begins; every one has a shadow of its own.</summary>
    private readonly List<int> _parts = [];
    private readonly Random _random;

    public Solid(int seed) => _random = new Random(seed);

    public float Random(float from, float to) => from + (to - from) * _random.NextSingle();

    /// <summary>Adds a triangle that is seen from the side that a direction points to.</summary>
    /// <param name="sway">How much the wind moves it.</param>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 outwards, Vector3 tint, float sway = 0)
    {
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), outwards) < 0)
            (b, c) = (c, b);
        Add(new Corner(a, tint, sway, 0), new Corner(b, tint, sway, 0), new Corner(c, tint, sway, 0));
    }

    /// <summary>Adds a triangle of the ground that is seen from above.</summary>
    public void AddFlat(Corner a, Corner b, Corner c)
    {
        if (Vector3.Cross(b.Place - a.Place, c.Place - a.Place).Y < 0)
            (b, c) = (c, b);
        Add(a, b, c);
    }

    /// <summary>Puts another body into this one.</summary>
    public void Add(Solid other, Vector3 place, float turn = 0, float size = 1)
    {
        var way = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(place);
        _parts.Add(_corners.Count);
        foreach (var corner in other._corners)
            _corners.Add(corner with { Place = Vector3.Transform(corner.Place, way) });
    }

    /// <summary>Whitens what looks up.</summary>
    public void LetSnow(float amount)
    {
        for (var i = 0; i < _corners.Count; i += 3)
        {
            var normal = Vector3.Normalize(Vector3.Cross(_corners[i + 1].Place - _corners[i].Place, _corners[i + 2].Place - _corners[i].Place));
            var cover = Tint.Step(0.75f - amount * 0.6f, 1.05f - amount * 0.6f, normal.Y);
            for (var j = i; j < i + 3; j++)
                _corners[j] = _corners[j] with { Tint = Vector3.Lerp(_corners[j].Tint, new Vector3(0.93f, 0.96f, 1), cover) };
        }
    }

    /// <summary>Lays the shadows of all that was added so far under it. They come first, since they are see-through.</summary>
    /// <param name="from">The height from which on things cast them.</param>
    public void AddShadow(float from = 0.1f)
    {
        const float highest = 0.16f;
        const float clear = 0.68f;
        var shadows = new List<Corner>();
        for (var part = 0; part <= _parts.Count; part++)
        {
            var (first, end) = (part == 0 ? 0 : _parts[part - 1], part == _parts.Count ? _corners.Count : _parts[part]);
            var corners = _corners.Skip(first).Take(end - first).Where(corner => corner.Place.Y >= from);
            var hull = Hull([.. corners.Select(static corner => corner.Place + s_shadowWay * corner.Place.Y)]);

            // Each lies lower than the one before it, so that no ground is darkened twice.
            var height = highest * (1 - part / (_parts.Count + 1f) * 0.7f);
            for (var i = 1; i < hull.Count - 1; i++)
            {
                foreach (var point in (ReadOnlySpan<Vector3>)[hull[0], hull[i], hull[i + 1]])
                    shadows.Add(new Corner(point with { Y = height }, new Vector3(0.05f, 0.07f, 0.16f), 0, clear));
            }
        }

        _corners.InsertRange(0, shadows);
    }

    /// <summary>As a Wavefront text. Its texture coordinates hold the sway and how clear a corner is.</summary>
    public byte[] ToObj()
    {
        var text = new StringBuilder();
        var sways = new Dictionary<(float, float), int>();
        foreach (var (place, tint, sway, clear) in _corners)
        {
            // The format's space is right-handed.
            text.Append(CultureInfo.InvariantCulture, $"v {place.X:0.###} {place.Y:0.###} {-place.Z:0.###} {tint.X:0.###} {tint.Y:0.###} {tint.Z:0.###}\n");
            if (sways.TryAdd((sway, clear), sways.Count + 1))
                text.Append(CultureInfo.InvariantCulture, $"vt {sway:0.###} {clear:0.###}\n");
        }

        for (var i = 0; i < _corners.Count; i += 3)
            text.Append(CultureInfo.InvariantCulture, $"f {Index(i)} {Index(i + 2)} {Index(i + 1)}\n");
        return Encoding.ASCII.GetBytes(text.ToString());

        string Index(int corner) => $"{corner + 1}/{sways[(_corners[corner].Sway, _corners[corner].Clear)]}";
    }

    private void Add(Corner a, Corner b, Corner c) => _corners.AddRange([a, b, c]);

    /// <summary>The outline of points seen from above, clockwise.</summary>
    private static List<Vector3> Hull(Vector3[] points)
    {
        if (points.Length < 3)
            return [];

        Array.Sort(points, static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Z.CompareTo(b.Z));
        var hull = new List<Vector3>();
        for (var pass = 0; pass < 2; pass++)
        {
            var first = hull.Count;
            foreach (var point in points)
            {
                while (hull.Count >= first + 2 && Vector3.Cross(hull[^1] - hull[^2], point - hull[^2]).Y <= 0)
                    hull.RemoveAt(hull.Count - 1);
                hull.Add(point);
            }

            hull.RemoveAt(hull.Count - 1);
            Array.Reverse(points);
        }

        return hull;
    }

    /// <param name="Clear">0 for solid to 1 for nothing to be seen.</param>
    internal readonly record struct Corner(Vector3 Place, Vector3 Tint, float Sway, float Clear);
}
