// The first lesson: makes a small map with a lake, a wood, a cliff, and two cities that a road joins.
// Rows count from south to north, columns from west to east.
const int Meadow = 15, Water = 2, Sand = 3, Woods = 5;
const int NorthWest = 2;
const byte Trees = 2, LeafWood = 3;

using var editor = new MapEditor(map: 7, size: 200);
var map = editor.Map;
map.camera_data = map.camera_data with { view_height = 46, view_angle = 50, min_angle = 38, max_angle = 62 };

Paint(Sand, row: 92, column: 112, cells: 7);
Paint(Water, row: 92, column: 112, cells: 5);
Paint(Woods, row: 115, column: 99, cells: 4);

// Roads choose their bends and forks themselves.
map.AddRoad(new(100, 98), new(100, 104));
map.AddRoad(new(100, 104), new(106, 110));
map.AddRoad(new(106, 110), new(106, 118));

// A cliff goes on one row up and three columns right, or three rows up and one column right. This one has its high ground in
// the north-west; the numbers of the sides count clockwise from south-west, which is 0.
map.SetBrushType(0, 0);
foreach (var (row, column) in ((int, int)[])[(107, 95), (108, 98), (109, 101), (110, 104), (113, 105), (116, 106)])
    map.SetCliff(new(row, column), NorthWest);
map.RefrashCliffChange();

for (var i = 0; i < 12; i++)
    map.AddGridObj(HexCoordinates.RCToWorld(113 + i / 4 * 2, 96 + i % 4 * 2 + i / 4 % 2), Trees, LeafWood);

// Cities have the numbers of the game's table, Lua/GridScene/BaseData_GMapNPCCity.lua. Four gates share the land around them.
foreach (var (city, row, column) in ((int, int, int)[])[(2, 100, 98), (1, 106, 118)])
{
    map.SetNpcCityPos(city, GridSceneDefine.GetDataIDByRC(row, column));
    map.SetNpcCityOwnRcByRange(city, 3);
}

// State 1 has two parts. Armies don't enter cells without a state.
for (var row = 0; row < map.scene_size; row++)
{
    for (var column = 0; column < map.scene_size; column++)
        map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, column)] = (byte)(1 * 16 + (column < 108 ? 1 : 2));
}

editor.Save();

// A round patch. Ground covers the corners of squares, 1, 2, 4 and 8 or 15 for all, and lies on what was there before.
void Paint(int kind, int row, int column, int cells)
{
    for (var r = row - cells - 2; r <= row + cells + 2; r++)
    {
        for (var c = column - cells - 2; c <= column + cells + 2; c++)
        {
            var corners = At(r, c) * 1 + At(r, c + 1) * 2 + At(r + 1, c) * 4 + At(r + 1, c + 1) * 8;
            var tile = (ulong)(kind * 32 + corners);
            var below = Math.Max(Meadow, map.GetRenderData(r, c).genUZipCode());
            if (corners > 0)
                map.SetRenderData(r, c, GridLayerData.CreateByUZipCode(corners == 15 ? tile : below | tile << (below < 256 ? 8 : 16)));
        }
    }

    int At(int r, int c) => Math.Sqrt((r - row) * (r - row) + (c - column) * (c - column)) < cells + Math.Sin(r) + Math.Sin(c * 0.8) ? 1 : 0;
}
