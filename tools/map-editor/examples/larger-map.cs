// The third lesson: a copy of the first map with 50 more cells on each side, which make it an island. Map 7 stays as it is; map 8 is
// made anew on each run.
const int More = 50;        // a multiple of 10

using var editor = new MapEditor(map: 7);
editor.CopyTo(8, More);
var map = editor.Map;
foreach (var (row, column) in NewLand())
    editor.Paint(row, column, GroundAt);

// The new land continues the states of the old one.
foreach (var (row, column) in NewLand())
{
    map.GetSubStateByRC(OldLandNear(row), OldLandNear(column), out var state, out var part);
    editor.SetState(row, column, state, part);
}

editor.Save();

IEnumerable<(int Row, int Column)> NewLand() => editor.Cells.Where(cell => WayFromOldLand(cell.Row + 0.5, cell.Column + 0.5) > 0);

Ground GroundAt(int row, int column)
{
    var way = WayFromOldLand(row, column) + 9 * Math.Sin(row * 0.05 + column * 0.03) + 5 * Math.Sin(column * 0.11 - row * 0.07);
    return way < 20 ? Ground.Meadow : way < 24 ? Ground.Sand : Ground.Water;
}

int OldLandNear(int place) => Math.Clamp(place, More, map.scene_size - More - 1);

double WayFromOldLand(double row, double column) => Math.Sqrt(Math.Pow(Beyond(row), 2) + Math.Pow(Beyond(column), 2));

double Beyond(double place) => Math.Max(Math.Abs(place - map.scene_size / 2) - (map.scene_size / 2 - More), 0);
