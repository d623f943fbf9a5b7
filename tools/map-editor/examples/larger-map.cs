// The third example: copies the first map and adds 50 cells on each side, which turn it into an island. Map 7 stays as it is. Each run
// creates map 8 again.
const int More = 50;        // a multiple of 10

using var editor = new MapEditor(map: 7);
editor.CopyTo(8, More);
var map = editor.Map;
foreach (var (row, column) in NewLand())
    editor.Paint(row, column, GroundAt);

// The states of the old land extend into the new land.
foreach (var (row, column) in NewLand())
{
    map.GetSubStateByRC(NearestOldLand(row), NearestOldLand(column), out var state, out var part);
    editor.SetState(row, column, state, part);
}

editor.Save();

IEnumerable<(int Row, int Column)> NewLand() => editor.Cells.Where(cell => DistanceFromOldLand(cell.Row + 0.5, cell.Column + 0.5) > 0);

Ground GroundAt(int row, int column)
{
    var distance = DistanceFromOldLand(row, column) + 9 * Math.Sin(row * 0.05 + column * 0.03) + 5 * Math.Sin(column * 0.11 - row * 0.07);
    return distance < 20 ? Ground.Meadow : distance < 24 ? Ground.Sand : Ground.Water;
}

int NearestOldLand(int position) => Math.Clamp(position, More, map.scene_size - More - 1);

double DistanceFromOldLand(double row, double column) => Math.Sqrt(Math.Pow(DistanceOutside(row), 2) + Math.Pow(DistanceOutside(column), 2));

double DistanceOutside(double position) => Math.Max(Math.Abs(position - map.scene_size / 2) - (map.scene_size / 2 - More), 0);
