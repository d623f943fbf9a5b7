using Artwork.Maps;

namespace Artwork;

/// <summary>Builds villages and towns without a wall, which have grown along their roads.</summary>
/// <remarks>
/// They have a church and a tree on the square, houses that face the nearest road, and gardens, orchards and hay behind them.
/// </remarks>
internal sealed class VillageBuilder
{
    /// <summary>The distance from the middle of a road to the center of the houses beside it.</summary>
    private const float HouseRoadDistance = 0.92f;

    /// <summary>The minimum distance between the centers of two objects.</summary>
    private const float PlotSpacing = 1.22f;

    private const float HalfRoadWidth = 0.5f;

    private static readonly Vector3 s_fenceColor = new(0.58f, 0.44f, 0.3f);

    private static readonly Vector3 s_lindenPosition = new(1.95f, 0, 0.85f);

    private readonly MeshBuilder _mesh;
    private readonly Trees _trees;
    private readonly List<Vector3> _occupiedPositions = [new(0.1f, 0, 1.1f), new(-0.9f, 0, 0.9f), new(1, 0, 0.95f), s_lindenPosition];
    private readonly bool _isTown;

    public VillageBuilder(Season season, bool isTown)
    {
        (_mesh, _isTown) = (new MeshBuilder(isTown ? 2 : 1), isTown);
        _trees = new Trees { Season = season };
    }

    /// <summary>How far the houses extend along a road.</summary>
    private float MaxHouseDistance => _isTown ? 6.9f : 5.2f;

    /// <summary>The radius of the trampled earth. In a town, it hides the bends of roads near the center.</summary>
    private float SquareRadius => _isTown ? 4.8f : 2;

    private bool IsSnowy => _trees.Season == Season.Winter;

    public MeshBuilder BuildMesh()
    {
        _mesh.AddChurch(new Vector3(0, 0, 0.72f), _isTown ? 1 : 0.85f);
        AddWell(new Vector3(-1.3f, 0, -0.64f));
        AddTree(s_lindenPosition, 0.6f);
        for (var distance = 2.6f; distance < MaxHouseDistance; distance += PlotSpacing * 1.06f)
        {
            for (var direction = 0; direction < RoadShape.DirectionCount; direction++)
            {
                // Most houses are at the busiest road, which runs from east to west.
                if (distance < MaxHouseDistance * (direction % 4 == 0 ? 1 : direction % 2 == 0 ? 0.8f : 0.72f))
                    AddHouses(direction, distance);
            }
        }

        // Between the roads there are gardens and orchards, and in towns more houses.
        for (var i = 0; i < (_isTown ? 6 : 4) * RoadShape.DirectionCount; i++)
        {
            var angle = MathF.Tau * (i + 0.5f) / RoadShape.DirectionCount + _mesh.Random(-0.14f, 0.14f);
            var position = new Vector3(MathF.Cos(angle) * 1.1f, 0, MathF.Sin(angle)) * (3.5f + i / RoadShape.DirectionCount * 0.65f);
            if (_isTown && position.Length() < 5 && TryOccupy(position))
                AddHouse(position, MathF.PI / 2 - angle);
            else if (TryOccupy(position, minRoadDistance: 1.25f))
                AddPlot(position, _mesh.Random(-0.3f, 0.3f));
        }

        if (IsSnowy)
            _mesh.AddSnow(0.8f);
        ReadOnlySpan<Vector3> stalls = [new(-0.56f, 0, -1.45f), new(0.56f, 0, -1.45f), new(1.45f, 0, -0.62f)];
        for (var i = 0; i < stalls.Length && _isTown; i++)
            _mesh.Add(Market.BuildStall(i, IsSnowy), stalls[i], 0, 0.26f);
        AddSquareAndPaths();
        return _mesh;
    }

    /// <summary>Adds houses on both sides of a road at some distance from the square, if there is space.</summary>
    private void AddHouses(int direction, float distance)
    {
        var angle = MathF.Tau * direction / RoadShape.DirectionCount;
        var (ahead, aside) = (new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)), new Vector3(-MathF.Sin(angle), 0, MathF.Cos(angle)));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var position = ahead * (distance + _mesh.Random(-0.12f, 0.12f)) + aside * side * (HouseRoadDistance + _mesh.Random(0, 0.12f));
            if (TryOccupy(position))
                AddHouse(position, -angle + (side < 0 ? MathF.PI : 0) + _mesh.Random(-0.08f, 0.08f));
        }
    }

    /// <summary>Occupies a position and returns true, unless it is too close to another object or a road.</summary>
    private bool TryOccupy(Vector3 position, float minDistance = PlotSpacing, float minRoadDistance = HouseRoadDistance * 0.9f)
    {
        var angle = MathF.Atan2(position.Z, position.X) * RoadShape.DirectionCount / MathF.Tau;
        var roadDistance = new Vector2(position.X, position.Z).Length()
            * MathF.Sin(MathF.Abs(angle - MathF.Round(angle)) * MathF.Tau / RoadShape.DirectionCount);
        if (roadDistance < minRoadDistance || _occupiedPositions.Exists(other => Vector3.Distance(position, other) < minDistance))
            return false;

        _occupiedPositions.Add(position);
        return true;
    }

    /// <summary>Adds a cottage with a thatched roof, a larger house with tiles, or sometimes a barn at the edge of the village.</summary>
    private void AddHouse(Vector3 position, float angle)
    {
        var chance = _mesh.Random(0, 1) + (_isTown ? 0.3f : 0);
        var (size, house) = chance switch
        {
            < 0.16f when position.Length() > 4.5f => (new Vector3(1.1f, 0.6f, 0.82f), House.Timber),
            < 0.5f => (new Vector3(0.92f, 0.5f, 0.7f), House.Thatch),
            < 1.12f => (new Vector3(1.05f, 0.78f, 0.76f), House.Tiles),
            _ => (new Vector3(1.05f, 0.9f, 0.8f), House.Slate),
        };
        _mesh.AddHouse(position, size * _mesh.Random(0.94f, 1.06f), angle, house);
    }

    private void AddPlot(Vector3 position, float angle)
    {
        switch (_mesh.Random(0, 1))
        {
            case < 0.4f:
                AddGarden(position, angle);
                break;
            case < 0.86f:
                for (var i = 0; i < 3; i++)
                    AddTree(position + new Vector3(i * 0.62f - 0.62f, 0, i % 2 * 0.6f - 0.3f), _mesh.Random(0.3f, 0.4f));
                break;
            default:
                for (var i = 0; i < 3; i++)
                    _mesh.AddCone(position + new Vector3(i * 0.5f - 0.5f, 0, i % 2 * 0.45f), 0.26f, 0.05f, 0.5f, 6,
                        new Vector3(0.88f, 0.72f, 0.34f));
                break;
        }
    }

    /// <summary>Adds garden beds with a fence.</summary>
    private void AddGarden(Vector3 position, float angle)
    {
        const float width = 1.15f;
        const float depth = 0.95f;
        var garden = new MeshBuilder(0);
        garden.AddBox(Vector3.Zero, new Vector3(width, 0.03f, depth), 0, new Vector3(0.46f, 0.35f, 0.23f));
        ReadOnlySpan<Vector3> beds = [new(0.42f, 0.6f, 0.24f), new(0.85f, 0.42f, 0.3f), new(0.56f, 0.68f, 0.3f), new(0.9f, 0.76f, 0.32f)];
        var bedCount = _trees.Season switch { Season.Winter => 0, Season.Autumn => 2, _ => beds.Length };
        for (var i = 0; i < bedCount; i++)
            garden.AddBox(new Vector3(0, 0, (i - 1.5f) * 0.22f), new Vector3(width - 0.2f, 0.1f, 0.13f), 0, beds[i]);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            garden.AddBox(new Vector3(0, 0.13f, side * depth / 2), new Vector3(width, 0.05f, 0.04f), 0, s_fenceColor);
            garden.AddBox(new Vector3(side * width / 2, 0.13f, 0), new Vector3(0.04f, 0.05f, depth), 0, s_fenceColor);
            for (var post = 0; post < 4; post++)
                garden.AddBox(new Vector3((post / 3f - 0.5f) * width, 0, side * depth / 2), new Vector3(0.06f, 0.24f, 0.06f), 0, s_fenceColor * 0.85f);
        }

        _mesh.Add(garden, position, angle);
    }

    private void AddTree(Vector3 position, float size) =>
        _mesh.Add(_trees.BuildDeciduousTree((int)(position.X * 100 + position.Z * 10)), position, position.X, size);

    private void AddWell(Vector3 position)
    {
        _mesh.AddCone(position, 0.24f, 0.22f, 0.2f, 8, House.StoneColor);
        foreach (var side in (ReadOnlySpan<float>)[-0.22f, 0.22f])
            _mesh.AddBox(position + new Vector3(side, 0, 0), new Vector3(0.05f, 0.52f, 0.05f), 0, s_fenceColor);
        _mesh.AddRoof(position + new Vector3(0, 0.5f, 0), new Vector3(0.62f, 0.2f, 0.46f), 0, House.Tiles.RoofColor);
    }

    /// <summary>Adds the square, and paths in the four cardinal directions, which end in the meadows.</summary>
    private void AddSquareAndPaths()
    {
        const int sides = 16;
        var tint = IsSnowy ? new Vector3(0.8f, 0.8f, 0.82f) : new Vector3(0.74f, 0.66f, 0.47f);
        var surface = _mesh.CreateSurfaceId();
        for (var i = 0; i < sides; i++)
        {
            _mesh.AddDecalTriangle(Rim(i, 0), Rim(i, 0.7f), Rim(i + 1, 0.7f));
            _mesh.AddDecalTriangle(Rim(i, 0.7f), Rim(i + 1, 0.7f), Rim(i + 1, 1));
            _mesh.AddDecalTriangle(Rim(i, 0.7f), Rim(i + 1, 1), Rim(i, 1));
        }

        for (var direction = 0; direction < 4; direction++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI / 2 * direction);
            var (ahead, aside) = (new Vector3(cos, 0, sin), new Vector3(-sin, 0, cos) * HalfRoadWidth);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var step = 0; step < 4; step++)
                {
                    var (a, b, c, d) = (At(step, 0), At(step + 1, 0), At(step, side), At(step + 1, side));
                    _mesh.AddDecalTriangle(a, b, d);
                    _mesh.AddDecalTriangle(a, d, c);
                }
            }

            MeshBuilder.Vertex At(int step, int side)
            {
                var along = 1 + step * 1.4f;
                var bend = 0.12f * MathF.Sin(along * 1.7f + direction);
                return new MeshBuilder.Vertex(ahead * along + aside * (side + bend) + new Vector3(0, 0.02f, 0), tint, 0,
                    side != 0 || step == 4 ? 1 : 0.15f, surface);
            }
        }

        MeshBuilder.Vertex Rim(int side, float t)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (side % sides) / sides);
            var distance = t * SquareRadius * (1 + 0.1f * MathF.Sin(side % sides * 2.6f));
            return new MeshBuilder.Vertex(new Vector3(cos * distance * 1.2f, 0.02f, sin * distance * 0.85f), tint, 0,
                t < 1 ? 0.05f : 1, surface);
        }
    }
}
