using System.Globalization;
using System.Text;

namespace Artwork.Maps;

/// <summary>The terrain of the overview map. It is flat where people live and travel, with steep mountains in between.</summary>
internal sealed class OverviewLand(Terrain terrain, Realm realm, uint seed)
{
    /// <summary>The number of world map squares in one unit of the overview map.</summary>
    public const float Scale = 4;

    /// <summary>The distance between two vertices of the land, in squares of the world map.</summary>
    private const int VertexSpacing = 5;

    /// <summary>
    /// The distance between two vertices of the sea, in squares of the world map. The sea is flat, so few vertices are enough for the
    /// shadows of clouds.
    /// </summary>
    private const int SeaVertexSpacing = 25;

    /// <summary>The sea is slightly lower than the land, to avoid flickering at the shore.</summary>
    private const float SeaLevel = -0.04f;

    private readonly Noise _noise = new(seed);

    /// <summary>Converts a position in map squares to units. The center of the map is the origin.</summary>
    public Vector2 ToWorld(Vector2 position) => (position - new Vector2(terrain.Size / 2f)) / Scale;

    /// <summary>The distance from the shore in map squares; negative in water.</summary>
    public float GetDistanceToShore(Vector2 position) => terrain.DistanceToWater.Sample(position) - terrain.DistanceToLand.Sample(position);

    /// <summary>The height in units; 0 on water.</summary>
    public float GetHeight(Vector2 position)
    {
        var inland = Interpolation.SmoothStep(0, 5, GetDistanceToShore(position));
        if (inland == 0)
            return 0;

        var height = terrain.Land.GetHeight(position);
        var wild = Interpolation.SmoothStep(3.5f, 13, height)
            * Interpolation.SmoothStep(1, 9, Math.Min(realm.DistanceToRoad.Sample(position), realm.DistanceToCity.Sample(position) - 3));
        return inland * (0.12f + 0.05f * height
            + (wild > 0 ? wild * (0.6f + 5.2f * _noise.SampleRidged(position.X / 34, position.Y / 34, 4)) : 0));
    }

    /// <summary>
    /// Returns the mesh of a square part of the map, including the sea. The texture coordinates refer to the image of the whole land.
    /// </summary>
    public byte[] ToObj(int firstX, int firstY, int width)
    {
        var (points, faces) = (new StringBuilder(), new StringBuilder());
        var (indices, count) = (new Dictionary<(int, int), int>(), 0);
        for (var y = firstY; y < firstY + width; y += VertexSpacing)
        {
            for (var x = firstX; x < firstX + width; x += VertexSpacing)
            {
                if (GetHeight(new Vector2(x, y)) + GetHeight(new Vector2(x + VertexSpacing, y))
                    + GetHeight(new Vector2(x, y + VertexSpacing)) + GetHeight(new Vector2(x + VertexSpacing, y + VertexSpacing)) > 0)
                {
                    AddSquare(x, y, VertexSpacing,
                        (cornerX, cornerY) => GetVertexIndex(cornerX, cornerY, GetHeight(new Vector2(cornerX, cornerY))));
                }
            }
        }

        // The sea comes last so that the GPU can skip pixels that are hidden by the land.
        indices.Clear();
        for (var y = firstY; y < firstY + width; y += SeaVertexSpacing)
        {
            for (var x = firstX; x < firstX + width; x += SeaVertexSpacing)
                AddSquare(x, y, SeaVertexSpacing, (cornerX, cornerY) => GetVertexIndex(cornerX, cornerY, SeaLevel));
        }

        return Encoding.ASCII.GetBytes(points.Append(faces).ToString());

        void AddSquare(int x, int y, int side, Func<int, int, int> getIndex)
        {
            var (a, b, c, d) = (getIndex(x, y), getIndex(x + side, y), getIndex(x + side, y + side), getIndex(x, y + side));
            faces.Append(CultureInfo.InvariantCulture, $"f {a}/{a} {b}/{b} {c}/{c} {d}/{d}\n");
        }

        int GetVertexIndex(int x, int y, float height)
        {
            if (indices.TryGetValue((x, y), out var index))
                return index;

            // The file format is right-handed, so mirror the z axis.
            var position = ToWorld(new Vector2(x, y));
            points.Append(CultureInfo.InvariantCulture, $"v {position.X:0.###} {height:0.###} {-position.Y:0.###}\n");
            points.Append(CultureInfo.InvariantCulture, $"vt {x / (float)terrain.Size:0.#####} {y / (float)terrain.Size:0.#####}\n");
            indices.Add((x, y), ++count);
            return count;
        }
    }
}
