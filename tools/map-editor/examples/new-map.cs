// The first example: a small map with a river that starts in the mountains, a wood, a cliff, and two cities connected by a road. Each run
// creates it again. Rows count from south to north, columns from west to east.
using var editor = new MapEditor(map: 7, size: 200);
var map = editor.Map;

foreach (var (row, column) in editor.Cells)
    editor.Paint(row, column, GroundAt);

// Bends and junctions of roads are chosen automatically. Where a road runs straight over water, Save turns it into a bridge. Armies can use
// the bridge if its cells have a state, as below.
map.AddRoad(new(100, 98), new(100, 104));
map.AddRoad(new(100, 104), new(106, 110));
map.AddRoad(new(106, 110), new(106, 121));

// A cliff continues one row up and three columns to the right, or three rows up and one column to the right. The cliffs only exist after
// RefrashCliffChange. Armies can walk through cliffs and mountains if their cells have a state.
map.SetBrushType(0, 0);
foreach (var (row, column) in ((int, int)[])[(107, 95), (108, 98), (109, 101), (110, 104), (113, 105), (116, 106)])
    map.SetCliff(new(row, column), CliffSide.NorthWest);
map.RefrashCliffChange();

foreach (var (row, column, kind) in ((int, int, int)[])[(120, 108, MountainKind.Massif), (117, 113, MountainKind.HighMountain), (114, 116, MountainKind.Mountain)])
    map.AddGridObj(HexCoordinates.RCToWorld(row, column), ObjectKind.Mountain, (byte)kind);
for (var i = 0; i < 12; i++)
    map.AddGridObj(HexCoordinates.RCToWorld(113 + i / 4 * 2, 96 + i % 4 * 2 + i / 4 % 2), ObjectKind.Trees, TreeKind.LeafWood);

// SetState ignores water cells, and cells covered by a mountain or cliff, unless they have a road. So call it after adding all of these.
// State 1 has two parts.
foreach (var (row, column) in editor.Cells)
    editor.SetState(row, column, state: 1, part: column < 108 ? 1 : 2);

// The city ids are defined in the table Lua/GridScene/BaseData_GMapNPCCity.lua. A city has four gates, which share the land around it.
foreach (var (city, row, column) in ((int, int, int)[])[(2, 100, 98), (1, 106, 121)])
{
    map.SetNpcCityPos(city, GridSceneDefine.GetDataIDByRC(row, column));
    map.SetNpcCityOwnRcByRange(city, 3);
}

// Fields are only decoration; a farm produces food. The second example adds more farms and keeps yours.
foreach (var (row, column, kind) in ((int, int, byte)[])[(100, 110, DetailKind.Field), (100, 113, DetailKind.OtherField)])
    map.AddDetailObj(GridSceneDefine.GetDataIDByRC(row, column), kind, scale_fix: 85, rot_fix: 8, x_delta: 0, y_delta: 0);
editor.AddResource(102, 112, ResourceKind.Food, level: 2);

editor.Save();

Ground GroundAt(int row, int column)
{
    return IsNear(98, 121, 4) || IsRiver() ? Ground.Water
        : IsNear(98, 121, 6) ? Ground.Sand
        : IsNear(115, 100, 5) ? Ground.Woods
        : IsNear(118, 111, 7) ? Ground.Rock
        : Ground.Meadow;

    bool IsNear(int centerRow, int centerColumn, int cells) =>
        Math.Sqrt(Math.Pow(row - centerRow, 2) + Math.Pow(column - centerColumn, 2)) < cells + Math.Sin(row * 0.9 + column * 0.4);

    bool IsRiver() => row is > 98 and < 118 && Math.Abs(column - 118 + (row - 99) * 0.5 + Math.Sin(row * 0.7)) < 1.1;
}
