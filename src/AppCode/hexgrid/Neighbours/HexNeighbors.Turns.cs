namespace GameEngine.SceneNS;

// Turning points of a path, and rotation of cells around a center.
public static partial class HexNeighbors
{
    /// <summary>Whether a path changes its direction at the second of three cells.</summary>
    public static bool CheckIsTurnPoint(int lastRCIndex, int curRCIndex, int nextRCIndex) =>
        GetDirection(lastRCIndex, curRCIndex) != GetDirection(curRCIndex, nextRCIndex);

    /// <summary>Returns the cell on the inside of a turn, which is adjacent to all three cells. Returns zero if there is none.</summary>
    public static Vector3i GetTurnPointNeighbor(int lastRCIndex, int turnPointRCIndex, int nextRCIndex)
    {
        var last = HexCoordinates.IndexToHex(lastRCIndex);
        var next = HexCoordinates.IndexToHex(nextRCIndex);
        foreach (var cell in GetDist(HexCoordinates.IndexToHex(turnPointRCIndex), 1))
        {
            if (HexCoordinates.HexDistance(last, cell) == 1 && HexCoordinates.HexDistance(next, cell) == 1)
                return cell;
        }

        return Vector3i.zero;
    }

    /// <summary>
    /// Rotates a cell around a center in steps of 60 degrees, from direction 0 toward 1, then applies its offset from the center to the new
    /// center.
    /// </summary>
    public static Vector2i Rotation(
        int row, int col, int center_row, int center_col, int rotation, int new_center_row, int new_center_col)
    {
        var offset = GetDirection(center_row, center_col, row, col);
        for (var steps = (rotation % Directions + Directions) % Directions; steps > 0; steps--)
            offset = new Vector3i(-offset.z, -offset.x, -offset.y);
        return GetDirDistRC(new_center_row, new_center_col, offset, 1);
    }

    public static int Rotation(int rc_index, int center_index, int rotation, int new_center_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        GridSceneDefine.GetRC(center_index, out var centerRow, out var centerCol);
        GridSceneDefine.GetRC(new_center_index, out var newRow, out var newCol);
        var cell = Rotation(row, col, centerRow, centerCol, rotation, newRow, newCol);
        return GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
    }

    public static int Rotation(int rc_index, int center_index, int rotation) =>
        Rotation(rc_index, center_index, rotation, center_index);
}
