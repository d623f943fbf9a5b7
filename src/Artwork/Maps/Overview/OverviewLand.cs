using System.Globalization;
using System.Text;

namespace Artwork.Maps;

/// <summary>The land's shape on the overview map: flat where people live and travel, with steep mountains between.</summary>
internal sealed class OverviewLand(Terrain terrain, Realm realm, uint seed)
{
    /// <summary>Squares of the world map that take one unit.</summary>
    public const float Scale = 4;

    /// <summary>Squares between two corners of the ground.</summary>
    private const int Step = 5;

    /// <summary>The same on the sea, which only has to follow the shadows of clouds.</summary>
    private const int SeaStep = 25;

    /// <summary>The sea lies a little lower, so that no shore flickers.</summary>
    private const float SeaLevel = -0.04f;

    private readonly Noise _noise = new(seed);

    /// <summary>The middle of the map lies at the world's origin.</summary>
    public Vector2 ToWorld(Vector2 place) => (place - new Vector2(terrain.Size / 2f)) / Scale;

    /// <summary>How far a place lies from the shore in squares; below 0 in water.</summary>
    public float ToShore(Vector2 place) => terrain.ToWater.At(place) - terrain.ToLand.At(place);

    /// <summary>In units; 0 on water.</summary>
    public float HeightAt(Vector2 place)
    {
        var inland = Tint.Step(0, 5, ToShore(place));
        if (inland == 0)
            return 0;

        var height = terrain.Heights.At(place);
        var wild = Tint.Step(3.5f, 13, height) * Tint.Step(1, 9, Math.Min(realm.ToRoad.At(place), realm.ToCity.At(place) - 3));
        return inland * (0.12f + 0.05f * height + (wild > 0 ? wild * (0.6f + 5.2f * _noise.Crests(place.X / 34, place.Y / 34, 4)) : 0));
    }

    /// <summary>The ground of a rectangle of squares over the sea, with the place on the whole map's picture at its corners.</summary>
    public byte[] ToObj(int firstX, int firstY, int width)
    {
        var (points, faces) = (new StringBuilder(), new StringBuilder());
        var (numbers, count) = (new Dictionary<(int, int), int>(), 0);
        for (var y = firstY; y < firstY + width; y += Step)
        {
            for (var x = firstX; x < firstX + width; x += Step)
            {
                if (HeightAt(new Vector2(x, y)) + HeightAt(new Vector2(x + Step, y)) + HeightAt(new Vector2(x, y + Step))
                    + HeightAt(new Vector2(x + Step, y + Step)) > 0)
                {
                    AddSquare(x, y, Step, (cornerX, cornerY) => Number(cornerX, cornerY, HeightAt(new Vector2(cornerX, cornerY))));
                }
            }
        }

        // Last, for what the land hides needs no colours.
        numbers.Clear();
        for (var y = firstY; y < firstY + width; y += SeaStep)
        {
            for (var x = firstX; x < firstX + width; x += SeaStep)
                AddSquare(x, y, SeaStep, (cornerX, cornerY) => Number(cornerX, cornerY, SeaLevel));
        }

        return Encoding.ASCII.GetBytes(points.Append(faces).ToString());

        void AddSquare(int x, int y, int side, Func<int, int, int> corner)
        {
            var (a, b, c, d) = (corner(x, y), corner(x + side, y), corner(x + side, y + side), corner(x, y + side));
            faces.Append(CultureInfo.InvariantCulture, $"f {a}/{a} {b}/{b} {c}/{c} {d}/{d}\n");
        }

        int Number(int x, int y, float height)
        {
            if (numbers.TryGetValue((x, y), out var number))
                return number;

            // The format's space is right-handed.
            var place = ToWorld(new Vector2(x, y));
            points.Append(CultureInfo.InvariantCulture, $"v {place.X:0.###} {height:0.###} {-place.Y:0.###}\n");
            points.Append(CultureInfo.InvariantCulture, $"vt {x / (float)terrain.Size:0.#####} {y / (float)terrain.Size:0.#####}\n");
            numbers.Add((x, y), ++count);
            return count;
        }
    }
}
