// The first lesson: a small map with a lake, a wood, a cliff, and two cities that a road joins. Each run makes it anew. Rows count
// from south to north, columns from west to east.
using var editor = new MapEditor(map: 7, size: 200);
var map = editor.Map;
map.camera_data = map.camera_data with
{
    view_height = 46, view_angle = 50, min_angle = 38, max_angle = 62,
    fix_bound = new(-2, 6, -18, -14),       // where the view ends, in squares from the west, south, east and north
};

// State 1 has two parts. Armies don't enter cells without a state, such as those of the lake.
for (var row = 0; row < map.scene_size; row++)
{
    for (var column = 0; column < map.scene_size; column++)
    {
        editor.Paint(row, column, GroundAt);
        map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, column)] =
            GroundAt(row, column) == Ground.Water ? (byte)0 : (byte)(1 * 16 + (column < 108 ? 1 : 2));
    }
}

// Roads choose their bends and forks themselves.
map.AddRoad(new(100, 98), new(100, 104));
map.AddRoad(new(100, 104), new(106, 110));
map.AddRoad(new(106, 110), new(106, 118));

// A cliff goes on one row up and three columns right, or three rows up and one column right. The side of its high ground is a
// number that counts clockwise from the south-west.
const int NorthWest = 2;
map.SetBrushType(0, 0);
foreach (var (row, column) in ((int, int)[])[(107, 95), (108, 98), (109, 101), (110, 104), (113, 105), (116, 106)])
    map.SetCliff(new(row, column), NorthWest);
map.RefrashCliffChange();

const byte Trees = 2, LeafWood = 3;
for (var i = 0; i < 12; i++)
    map.AddGridObj(HexCoordinates.RCToWorld(113 + i / 4 * 2, 96 + i % 4 * 2 + i / 4 % 2), Trees, LeafWood);

// Cities have the numbers of the game's table, Lua/GridScene/BaseData_GMapNPCCity.lua. Four gates share the land around them.
foreach (var (city, row, column) in ((int, int, int)[])[(2, 100, 98), (1, 106, 118)])
{
    map.SetNpcCityPos(city, GridSceneDefine.GetDataIDByRC(row, column));
    map.SetNpcCityOwnRcByRange(city, 3);
}

editor.Save();

Ground GroundAt(int row, int column)
{
    return IsNear(98, 121, 4) ? Ground.Water : IsNear(98, 121, 6) ? Ground.Sand : IsNear(115, 100, 5) ? Ground.Woods : Ground.Meadow;

    bool IsNear(int middleRow, int middleColumn, int cells) =>
        Math.Sqrt(Math.Pow(row - middleRow, 2) + Math.Pow(column - middleColumn, 2)) < cells + Math.Sin(row * 0.9 + column * 0.4);
}
