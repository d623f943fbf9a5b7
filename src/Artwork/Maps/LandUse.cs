namespace Artwork.Maps;

/// <summary>Land use outside the cities: fields around towns and hamlets, and resource sites.</summary>
internal sealed class LandUse
{
    /// <summary>The size of a field in map squares.</summary>
    private const float FieldLength = 3;
    private const float FieldWidth = 2.3f;

    private const float MaxCityFieldDistance = 9;
    private const float MinHamletDistance = 17;
    private const int ResourceSiteSpacing = 11;

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly MapObjects _objects;
    private readonly Noise _noise;

    public LandUse(Terrain terrain, Realm realm, MapObjects objects, uint seed)
    {
        (_terrain, _realm, _objects, _noise) = (terrain, realm, objects, new Noise(seed));
        foreach (var city in realm.Cities)
            PlaceFields(new Vector2(city.X, city.Y), 2.6f, MaxCityFieldDistance);
        PlaceHamlets();
        PlaceResourceSites();
        foreach (var city in realm.Cities)
            ClearGates(WorldMap.GetCellCenter(city.Y, city.X));
    }

    /// <summary>The center of each field, and its rotation in degrees.</summary>
    public List<(Vector2 Position, float Rotation)> Fields { get; } = [];

    public List<(Vector2 Position, float Rotation)> Hamlets { get; } = [];

    /// <summary>The map squares with resource sites.</summary>
    public List<(int X, int Y)> ResourceSites { get; } = [];

    /// <summary>Places hamlets along roads, with some distance from each other and from cities.</summary>
    private void PlaceHamlets()
    {
        for (var y = 4; y < _terrain.Size - 4; y++)
        {
            for (var x = 4; x < _terrain.Size - 4; x++)
            {
                if (_realm.DistanceToRoad[x, y] is < 1.5f or > 2.5f || _realm.DistanceToCity[x, y] < 16
                    || _noise.Sample(x * 1.7f, y * 2.3f) < 0.3f)
                    continue;

                var position = new Vector2(x, y);
                if (Hamlets.Exists(other => Vector2.DistanceSquared(other.Position, position) < MinHamletDistance * MinHamletDistance)
                    || !IsFree(position, 2.4f))
                    continue;

                _objects.ReserveArea(position, 2.2f);
                Hamlets.Add((position, 180 * (1 + _noise.Sample(x * 3.1f, y))));
                PlaceFields(position, 2, 4.5f);
            }
        }
    }

    /// <summary>Places fields around a center on a grid with a random rotation.</summary>
    private void PlaceFields(Vector2 center, float minDistance, float maxDistance)
    {
        var rotation = 180 * (1 + _noise.Sample(center.X * 0.7f, center.Y * 0.9f));
        var (along, across) = GetAxes(rotation);
        var count = (int)(maxDistance / FieldWidth) + 1;
        for (var i = -count; i <= count; i++)
        {
            for (var j = -count; j <= count; j++)
            {
                var position = center + (along * (i * FieldLength) + across * (j * FieldWidth));
                var distance = Vector2.Distance(position, center);
                if (distance < minDistance + FieldWidth / 2 || distance > maxDistance
                    || _noise.Sample(position.X / 4, position.Y / 4) < distance / maxDistance - 0.75f)
                    continue;
                if (!IsFree(position, FieldWidth) || !AreEdgesFree(position, along, across))
                    continue;

                _objects.ReserveArea(position, FieldWidth);
                Fields.Add((position, rotation));
            }
        }
    }

    /// <summary>Moves fields away from the gates of a city, together with the fields behind them in the same row.</summary>
    private void ClearGates(Vector2 city)
    {
        const float shift = 0.8f;
        while (Fields.FindIndex(field => BlocksGate(field, city)) is >= 0 and var index)
        {
            var (position, rotation) = Fields[index];
            var (along, across) = GetAxes(rotation);
            if (Vector2.Dot(position - city, along) < 0)
                along = -along;
            foreach (var field in Fields.FindAll(IsInRow))
            {
                Fields.Remove(field);
                var newPosition = field.Position + along * shift;
                if (!AreEdgesFree(newPosition, along, across, minWaterDistance: 0.4f)
                    || _objects.GetDistanceToMountain(newPosition) < FieldWidth / 2
                    || ResourceSites.Exists(site => Vector2.Distance(WorldMap.GetCellCenter(site.Y, site.X), newPosition) < FieldLength))
                    continue;

                _objects.ReserveArea(newPosition, FieldWidth);
                Fields.Add((newPosition, rotation));
            }

            bool IsInRow((Vector2 Position, float Rotation) field)
            {
                var offset = field.Position - position;
                return MathF.Abs(Vector2.Dot(offset, across)) < 0.1f && Vector2.Dot(offset, along) is > -0.1f and < MaxCityFieldDistance;
            }
        }
    }

    /// <summary>Whether a field is on the ground in front of a gate. There is one for each direction of a road.</summary>
    private static bool BlocksGate((Vector2 Position, float Rotation) field, Vector2 city)
    {
        const float halfGateWidth = 0.25f;
        var (along, across) = GetAxes(field.Rotation);
        for (var i = 0; i < RoadShape.DirectionCount; i++)
        {
            var (x, y) = RoadShape.GetStep(i);
            var direction = new Vector2(x, y) / RoadShape.GetStepLength(i);
            for (var distance = 3; distance <= 4; distance++)
            {
                var offset = city + direction * distance - field.Position;
                if (MathF.Abs(Vector2.Dot(offset, along)) < FieldLength / 2 + halfGateWidth
                    && MathF.Abs(Vector2.Dot(offset, across)) < FieldWidth / 2 + halfGateWidth)
                    return true;
            }
        }

        return false;
    }

    /// <summary>The directions along and across the furrows of a field.</summary>
    private static (Vector2 Along, Vector2 Across) GetAxes(float rotation)
    {
        var (sin, cos) = MathF.SinCos(rotation * MathF.PI / 180);
        return (new Vector2(cos, -sin), new Vector2(sin, cos));
    }

    /// <summary>Places a resource site in most squares of a coarse grid.</summary>
    private void PlaceResourceSites()
    {
        for (var y = ResourceSiteSpacing; y < _terrain.Size - ResourceSiteSpacing; y += ResourceSiteSpacing)
        {
            for (var x = ResourceSiteSpacing; x < _terrain.Size - ResourceSiteSpacing; x += ResourceSiteSpacing)
            {
                var (r, c) = (y + (int)(4 * _noise.Sample(x * 5.1f, y * 2.1f + 5)), x + (int)(4 * _noise.Sample(x * 3.3f + 9, y * 6.7f)));
                var position = new Vector2(c + 0.5f, r + 0.5f);
                if (_realm.DistanceToCity.Sample(position) < 6 || !IsFree(position, 2.2f, requireFertile: false))
                    continue;

                _objects.ReserveArea(position, 1.9f);
                ResourceSites.Add((c, r));
            }
        }
    }

    /// <summary>Whether the edges of a field are free of roads and water.</summary>
    private bool AreEdgesFree(Vector2 position, Vector2 along, Vector2 across, float minWaterDistance = 0.9f)
    {
        foreach (var (i, j) in (ReadOnlySpan<(float, float)>)[(-0.5f, -0.5f), (-0.5f, 0.5f), (0.5f, -0.5f), (0.5f, 0.5f), (0.5f, 0), (-0.5f, 0)])
        {
            var corner = position + along * (i * FieldLength) + across * (j * FieldWidth);
            if (_terrain.DistanceToWater.Sample(corner) < minWaterDistance || _realm.DistanceToRoad.Sample(corner) < 0.7f)
                return false;
        }

        return true;
    }

    private bool IsFree(Vector2 position, float width, bool requireFertile = true) =>
        _terrain.DistanceToWater.Sample(position) > width / 2 + 0.5f && _realm.DistanceToRoad.Sample(position) > width / 2 + 0.3f
        && _terrain.DistanceToSnowLine.Sample(position) > width / 2 && !_objects.IsTaken(position, width)
        && (!requireFertile
            || (_terrain.Climate.Temperature.Sample(position) > 0.2f && _terrain.Climate.Rainfall.Sample(position) > 0.46f));
}
