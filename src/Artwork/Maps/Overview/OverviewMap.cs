using GameEngine.GameData;

namespace Artwork.Maps;

/// <summary>Creates the data and the files of the overview map from the same plan as the world map.</summary>
internal sealed class OverviewMap(Terrain terrain, Realm realm, GroundMap groundMap, uint seed)
{
    public const int SceneId = 1;

    /// <summary>The ground is divided into 2 × 2 blocks, each with its own mesh and bundle.</summary>
    public const int BlocksPerSide = 2;

    /// <summary>Texels per side of the fog texture, and its margin around the map as a fraction of the map's size.</summary>
    private const int FogTextureSize = 256;
    private const float FogMargin = 0.1f;

    /// <summary>The width of the strip at the map's edge where the fog is never removed, in units.</summary>
    private const float FogRimWidth = 7;

    /// <summary>The distance between two points of a road in map squares.</summary>
    private const float RoadPointSpacing = 9;

    /// <summary>Travel time per unit, in thousandths of a day.</summary>
    private const int TravelTimePerUnit = 100;

    /// <summary>The number of mountains with clouds around them, and their minimum distance in map squares.</summary>
    private const int CloudyPeakCount = 7;
    private const float MinPeakDistance = 120;

    /// <summary>How far the tilted camera can see beyond the rectangle of its view, in units.</summary>
    private const float ViewMargin = 30;

    private readonly OverviewLand _land = new(terrain, realm, seed);
    private readonly RoadNetwork _roads = new(terrain.Size, realm);

    private float HalfSize => terrain.Size / 2 / OverviewLand.Scale;

    public BigMap3DDataMgr CreateData()
    {
        var data = new BigMap3DDataMgr();
        data.SetCurSceneType(SceneId);
        ConfigureCamera(data.baseInfo);
        AddCities(data);
        AddRoads(data);
        AddClouds(data);
        AddFog(data.GetCurSceneData()._fogDic);
        return data;
    }

    public byte[] PaintLand() => new OverviewPainter(_land, terrain, groundMap, _roads, seed).ToJpeg();

    /// <param name="blockIndex">Row by row from the southwest.</param>
    public byte[] BuildGroundMesh(int blockIndex)
    {
        var width = terrain.Size / BlocksPerSide;
        return _land.ToObj(blockIndex % BlocksPerSide * width, blockIndex / BlocksPerSide * width, width);
    }

    public static byte[] SerializeHazeSettings()
    {
        const int isOn = 1, linear = 1;
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(isOn);
        writer.Write(linear);
        foreach (var value in (ReadOnlySpan<float>)[0.72f, 0.79f, 0.82f, 1, 210, 620, 0])
            writer.Write(value);
        return stream.ToArray();
    }

    private void ConfigureCamera(BigMap3DBaseData view)
    {
        (view.view_height, view.view_fov) = (72, 30);
        (view.max_angle, view.view_angle, view.min_angle) = (68, 56, 42);
        (view.min_scale, view.max_scale) = (1.75f, 0.56f);
        view.main_bound = new Vector4(-HalfSize, -HalfSize, HalfSize, HalfSize);
        view.sub_bounds = new Vector4[BlocksPerSide * BlocksPerSide];
        for (var i = 0; i < view.sub_bounds.Length; i++)
        {
            var width = 2 * HalfSize / BlocksPerSide;
            var (x, z) = (i % BlocksPerSide * width - HalfSize, i / BlocksPerSide * width - HalfSize);
            view.sub_bounds[i] = new Vector4(x - ViewMargin, z - ViewMargin, x + width + ViewMargin, z + width + ViewMargin);
        }
    }

    private void AddCities(BigMap3DDataMgr data)
    {
        foreach (var city in realm.Cities)
        {
            var point = Add(data, city.Id, new Vector2(city.X, city.Y) + new Vector2(0.5f));
            ((BigMap3DCityPoint)point).surround_pos_list.AddRange(Enumerable.Range(0, 4).Select(i =>
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * i);
                return point.pos.AsVector3() + new Vector3(cos, 0, sin) * 3;
            }));
        }
    }

    /// <summary>Adds junctions and bends of roads as event points so that routes follow the roads.</summary>
    private void AddRoads(BigMap3DDataMgr data)
    {
        var nodes = realm.Cities.ToDictionary(city => city.Y * terrain.Size + city.X, static city => city.Id);
        foreach (var (from, to, positions) in _roads.Lines)
        {
            var steps = Math.Max(1, (int)MathF.Round(positions.Length / RoadPointSpacing));
            var last = NodeAt(from, positions[0]);
            for (var i = 1; i <= steps; i++)
            {
                var next = i == steps
                    ? NodeAt(to, positions[^1])
                    : Add(data, data.AddEventPoint().id, positions[i * (positions.Length - 1) / steps]).id;
                if (next == last)
                    continue;

                var length = Vector3.Distance(data.GetPoint(last)!.pos.AsVector3(), data.GetPoint(next)!.pos.AsVector3());
                data.AddLink(last, next, (int)(length * TravelTimePerUnit));
                last = next;
            }
        }

        int NodeAt(int square, Vector2 position)
        {
            if (!nodes.TryGetValue(square, out var id))
                nodes.Add(square, id = Add(data, data.AddEventPoint().id, position).id);
            return id;
        }
    }

    private void AddClouds(BigMap3DDataMgr data)
    {
        var peaks = new List<Vector2>();
        foreach (var i in Enumerable.Range(0, terrain.Land.Heights.Length).OrderByDescending(i => terrain.Land.Heights[i]))
        {
            var position = terrain.Land.Positions[i];
            if (peaks.TrueForAll(peak => Vector2.Distance(peak, position) > MinPeakDistance))
                peaks.Add(position);
            if (peaks.Count == CloudyPeakCount)
                break;
        }

        foreach (var peak in peaks)
            ((BigMap3DEffectPoint)Add(data, data.AddEffectPoint().id, peak)).effect = "peak_clouds";
    }

    /// <summary>Adds the fog over each city's province. The edge of the map belongs to no city.</summary>
    private void AddFog(OrderedDictionary<int, BigMap3DFogInfo> fog)
    {
        var (owners, noise) = (new int[FogTextureSize * FogTextureSize], new Noise(seed));
        for (var i = 0; i < owners.Length; i++)
        {
            var position = new Vector2(i % FogTextureSize, i / FogTextureSize) / FogTextureSize - new Vector2(0.5f);
            var world = position * (2 * HalfSize * (1 + 2 * FogMargin));
            var variation = 4 * noise.SampleFractal(world.X / 22, world.Y / 22, 2);
            if (Math.Max(MathF.Abs(world.X), MathF.Abs(world.Y)) > HalfSize - FogRimWidth + variation)
                continue;

            var square = (world + new Vector2(HalfSize)) * OverviewLand.Scale;
            owners[i] = realm.Provinces[(int)square.X, (int)square.Y];
        }

        foreach (var texels in Enumerable.Range(0, owners.Length).GroupBy(i => owners[i]).OrderBy(static group => group.Key))
        {
            fog.Add(texels.Key, new BigMap3DFogInfo
            {
                city_id = texels.Key,
                fog_id_array = [.. texels],
                bord_id_array = [.. texels.Where(i => owners[Math.Min(i + 1, owners.Length - 1)] != texels.Key
                    || owners[Math.Min(i + FogTextureSize, owners.Length - 1)] != texels.Key)],
            });
        }
    }

    private BigMap3DBasePoint Add(BigMap3DDataMgr data, int id, Vector2 position)
    {
        var (world, height) = (_land.ToWorld(position), _land.GetHeight(position));
        var point = data.AddPoint(id);
        point.pos = new Vector4(world.X, height, world.Y, 0);
        return point;
    }
}
