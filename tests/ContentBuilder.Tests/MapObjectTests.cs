using Artwork;
using GameEngine.SceneNS;

namespace ContentBuilder.Tests;

/// <summary>All map objects that the map editor can select must have a model.</summary>
public class MapObjectTests
{
    private readonly GridSceneData _map = new();
    private readonly Random _random = new(1);

    public MapObjectTests() => _map.InitDefault(200);

    [Fact]
    public void AllRoadShapes_HaveModels()
    {
        for (var i = 0; i < 400; i++)
        {
            var start = new Vector2i(_random.Next(10, 190), _random.Next(10, 190));
            _map.AddRoad(start, new Vector2i(start.x + _random.Next(-5, 6), start.y + _random.Next(-5, 6)));
        }

        AssertModels(new Roads(), 21, _map.grid_road_dic.Values.Select(static road => $"{(road.link_type > 0 ? road.link_type : road.sub_type)}_0"));
    }

    [Fact]
    public void AllCliffShapesAndLevels_HaveModels()
    {
        ReadOnlySpan<Vector2i> steps = [new(3, 1), new(1, 3), new(-3, -1), new(-1, -3)];
        for (var line = 0; line < 200; line++)
        {
            _map.SetBrushType(line % 2, 0);
            var cell = new Vector2i(_random.Next(20, 180), _random.Next(20, 180));
            for (var i = 0; i < 3; i++)
            {
                _map.SetCliff(cell, _random.Next(8));
                var step = steps[_random.Next(4)];
                cell = new Vector2i(cell.x + step.x, cell.y + step.y);
            }

            _map.RefrashCliffChange();
        }

        AssertModels(new Cliffs(), 32, _map.grid_cliff_dic.Values.Select(static cliff => $"{cliff.sub_type}_{cliff.level}"));
    }

    private static void AssertModels(Artwork.Model model, int count, IEnumerable<string> placed)
    {
        var names = placed.ToHashSet();
        Assert.Equal(count, names.Count);
        Assert.Subset(model.ToFiles("objects").Select(static file => Path.GetFileNameWithoutExtension(file.Name)).ToHashSet(), names);
    }
}
