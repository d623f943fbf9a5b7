/*
 * Places the map's mountains and woods once, while the object is built, and then answers which
 * places they cover. The constructor raises the mountains before it plants trees, since both go
 * through TryAdd, where an earlier piece keeps its place and a later one gives way. TryAdd records
 * a piece twice: in All for the reader, and in a grid of buckets, through which Near finds
 * neighbours for TryAdd, IsBlocked and IsTaken without a search through all pieces.
 */
namespace ContentBuilder.Maps;

/// <summary>
/// The mountains and woods. They stand close beside each other, the largest first, and leave roads, cities and water free.
/// </summary>
internal sealed class Pieces
{
    private const byte Mountains = 1;
    private const byte Trees = 2;
    /// <summary>
    /// Near looks only one bucket around, so no check may reach farther than 8 squares. The
    /// farthest is between two of the widest mountains: 0.72 * (8 + 8) / 2 = 5.76.
    /// </summary>
    private const int Bucket = 8;

    /// <summary>Mountains from the highest down: kind, width in squares, and the height of the ground from which on they stand.</summary>
    private static readonly (byte Kind, float Width, float Height)[] s_mountains =
        [(6, 8, 17), (4, 6, 12), (3, 4.5f, 8.5f), (5, 3, 8), (2, 3.5f, 6), (1, 2.5f, 4.5f)];

    /// <summary>Squares by kind.</summary>
    private static readonly float[] s_treeWidths = [0, 1.5f, 1.5f, 2.5f, 1, 1, 1.2f];

    /// <summary>The part of its width that a piece keeps free of others.</summary>
    private const float Room = 0.72f;

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly Grounds _grounds;
    private readonly Noise _noise;
    private readonly List<(Vector2 Place, float Width)>[] _buckets;
    private readonly int _bucketsPerSide;

    public Pieces(Terrain terrain, Realm realm, Grounds grounds, uint seed)
    {
        (_terrain, _realm, _grounds, _noise) = (terrain, realm, grounds, new Noise(seed));
        // The division rounds down and a place can lie near the edge, so each side gets two
        // buckets more.
        _bucketsPerSide = terrain.Size / Bucket + 2;
        _buckets = [.. Enumerable.Range(0, _bucketsPerSide * _bucketsPerSide).Select(static _ => new List<(Vector2, float)>())];
        RaiseMountains();
        PlantTrees();
    }

    public List<Piece> All { get; } = [];

    /// <summary>Whether a large mountain covers a place.</summary>
    public bool IsBlocked(Vector2 place) => Near(place).Any(other => other.Width >= 4 && Vector2.Distance(place, other.Place) < 0.42f * other.Width);

    /// <summary>Whether any piece is on a place.</summary>
    public bool IsTaken(Vector2 place) => Near(place).Any(other => Vector2.Distance(place, other.Place) < 0.5f * other.Width);

    /// <summary>Follows the ridges, which are the highest places of the land.</summary>
    private void RaiseMountains()
    {
        var land = _terrain.Heights;
        // Sorted once for all kinds. The falling order lets TakeWhile stop at the first place that
        // is too low.
        var ridges = land.Upwards.OrderByDescending(i => land.Heights[i]).ToArray();
        foreach (var (kind, width, height) in s_mountains)
        {
            // Each kind starts again from the highest place, so a peak of 18 without room for the
            // widest kind can still take a narrower one.
            foreach (var i in ridges.TakeWhile(i => land.Heights[i] > height))
                TryAdd(new Piece(Mountains, kind, land.Places[i]), width);
        }
    }

    private void PlantTrees()
    {
        const float step = 2.4f;
        for (var y = step; y < _terrain.Size - step; y += step)
        {
            for (var x = step; x < _terrain.Size - step; x += step)
            {
                // Moves the place off the grid, so that trees don't stand in rows.
                var place = new Vector2(x, y) + 1.3f * new Vector2(_noise.At(x * 3.7f, y * 3.1f), _noise.At(x * 2.9f + 50, y * 4.3f));
                if (TreesAt(place) is not 0 and var kind)
                    TryAdd(new Piece(Trees, (byte)kind, place), s_treeWidths[kind]);
            }
        }
    }

    /// <summary>The kind of trees at a place; 0 for none.</summary>
    private int TreesAt(Vector2 place)
    {
        // These numbers also index s_treeWidths, whose first entry only fills the place of 0.
        const int leafGrove = 1, firGrove = 2, denseWood = 3, oldTree = 4, bushes = 5, dryTrees = 6;
        var (warmth, rain) = (_terrain.Climate.Warmth.At(place), _terrain.Climate.Rain.At(place));
        var poverty = _grounds.At((int)place.X, (int)place.Y) switch { Ground.Meadow or Ground.Snow => 0, Ground.Earth => 0.14f, _ => 0.3f };
        // Rain helps up to 0.85, and a city thins the wood within 9 squares. Noise of 0.2 with
        // rain of 0.85, on a meadow 4 squares from a city, gives 0.2 + 0.12 - 0 - 0.15 = 0.17, a
        // wood. On earth it is 0.03, below both limits.
        var wood = _noise.Rough(place.X / 42, place.Y / 42, 5) + 0.8f * (Math.Min(rain, 0.85f) - 0.7f) - poverty
            - 0.03f * Math.Max(0, 9 - _realm.ToCity.At(place));
        var chance = (_noise.At(place.X * 5.3f, place.Y * 6.1f) + 1) / 2;
        var grove = warmth < 0.35f ? firGrove : leafGrove;
        return wood switch
        {
            > 0.13f when warmth < 0.3f => firGrove,
            > 0.13f => chance < 0.7f ? denseWood : grove,
            > 0.06f => chance switch { < 0.5f => grove, < 0.7f => bushes, _ => 0 },
            _ when rain < 0.5f => chance < 0.1f && warmth > 0.3f ? dryTrees : 0,
            _ => chance switch { < 0.05f => oldTree, < 0.12f => bushes, _ => 0 },
        };
    }

    private void TryAdd(Piece piece, float width)
    {
        var place = piece.Place;
        // The free space grows with the width: a piece 8 wide needs 3.7 squares to water, 4 to a
        // road and 8 to a city.
        if (_terrain.ToWater.At(place) < 0.4f * width + 0.5f || _realm.ToRoad.At(place) < 0.4f * width + 0.8f || _realm.ToCity.At(place) < 0.5f * width + 4)
            return;
        if (Near(place).Any(other => Vector2.Distance(place, other.Place) < Room * (width + other.Width) / 2))
            return;

        All.Add(piece);
        // Must count buckets as Near does: the place (20, 9) is in column 2 of row 1.
        _buckets[(int)place.Y / Bucket * _bucketsPerSide + (int)place.X / Bucket].Add((place, width));
    }

    /// <summary>
    /// Gives candidates only, some of them more than 8 squares away, so callers compare the
    /// distance themselves.
    /// </summary>
    private IEnumerable<(Vector2 Place, float Width)> Near(Vector2 place)
    {
        var (x, y) = ((int)place.X / Bucket, (int)place.Y / Bucket);
        for (var j = Math.Max(0, y - 1); j <= Math.Min(_bucketsPerSide - 1, y + 1); j++)
        {
            for (var i = Math.Max(0, x - 1); i <= Math.Min(_bucketsPerSide - 1, x + 1); i++)
            {
                foreach (var other in _buckets[j * _bucketsPerSide + i])
                    yield return other;
            }
        }
    }
}
