using GameEngine.SceneNS;

/// <summary>A dotted line along the cells of a path, with one dot per segment.</summary>
[LuaVisible]
public sealed class MarchLineDotted : MarchLineBase
{
    /// <summary>The distance between two points of a straight line, in world units.</summary>
    private const float PointSpacing = 3;

    private protected override LineType Type => LineType.Dotted;

    /// <summary>Draws the part of a path that lies within a range of rows and columns, including the end row and column.</summary>
    public void GenLinePosition(int[]? rcIndexArray, int start_r, int start_c, int end_r, int end_c)
    {
        if (!CheckPathLength(rcIndexArray, 2))
            return;

        lineRender!.PointCount = 0;
        for (var i = rcIndexArray!.Length - 1; i >= 0; i--)
        {
            GridSceneDefine.GetRC(rcIndexArray[i], out var row, out var column);
            if (row >= start_r && row <= end_r && column >= start_c && column <= end_c)
                AddPoint(HexCoordinates.RCToWorld(row, column));
        }

        SetLineEnable(true);
    }

    /// <summary>Draws a straight line between two cells.</summary>
    public void GenLinePosition(int start_r, int start_c, int end_r, int end_c)
    {
        if (lineRender == null)
            return;

        var (start, end) = (HexCoordinates.RCToWorld(start_r, start_c), HexCoordinates.RCToWorld(end_r, end_c));
        var (offset, length) = (end - start, Vector3.Distance(start, end));
        lineRender.PointCount = 0;
        AddPoint(end);
        for (var i = (int)MathF.Ceiling(length / PointSpacing) - 2; i > 0; i--)
            AddPoint(start + offset * (PointSpacing * i / length));
        AddPoint(start);
        SetLineEnable(true);
    }

    /// <summary>Draws a path that may be half a cell shorter at one end.</summary>
    /// <param name="rcIndexArray">
    /// The first element is 1 to end half a cell early, 2 to start half a cell late, or any other number for the full path. The RC indices
    /// of the cells follow.
    /// </param>
    /// <param name="start_r">Unused, like the other rows and columns.</param>
    public void GenLinePositionHalf(int[]? rcIndexArray, int start_r, int start_c, int end_r, int end_c)
    {
        if (!CheckPathLength(rcIndexArray, 3))
            return;

        var last = rcIndexArray!.Length - 2;
        lineRender!.PointCount = last + 1;
        for (var i = 0; i <= last; i++)
            lineRender.SetPoint(i, HexCoordinates.RCIndexToWorld(rcIndexArray[last + 1 - i]));

        var points = lineRender.Points;
        if (rcIndexArray[0] == 1)
            lineRender.SetPoint(0, (points[0] + points[1]) / 2);
        else if (rcIndexArray[0] == 2)
            lineRender.SetPoint(last, (points[last] + points[last - 1]) / 2);
        SetLineEnable(true);
    }

    /// <summary>Whether there are enough elements for a path. If not, hides the line.</summary>
    private bool CheckPathLength(int[]? rcIndexArray, int minLength)
    {
        if (lineRender == null || rcIndexArray?.Length >= minLength)
            return lineRender != null;

        // Remove the points. Otherwise the old path would reappear when the object is shown again.
        lineRender.PointCount = 0;
        SetLineEnable(false);
        return false;
    }

    private void AddPoint(Vector3 point)
    {
        lineRender!.PointCount++;
        lineRender.SetPoint(lineRender.PointCount - 1, point);
    }
}
