using GameEngine.SceneNS;

/// <summary>A dotted way over cells, with a dot between each two points.</summary>
[LuaVisible]
public sealed class MarchLineDotted : MarchLineBase
{
    /// <summary>World units between two points of a straight line.</summary>
    private const float PointDistance = 3;

    private protected override LineType Kind => LineType.Dotted;

    /// <summary>Follows the cells of a way that lie in a window; its ends are part of it.</summary>
    public void GenLinePosition(int[]? rcIndexArray, int start_r, int start_c, int end_r, int end_c)
    {
        if (!HasWay(rcIndexArray, 2))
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

    /// <summary>Goes straight from one cell to another.</summary>
    public void GenLinePosition(int start_r, int start_c, int end_r, int end_c)
    {
        if (lineRender == null)
            return;

        var (start, end) = (HexCoordinates.RCToWorld(start_r, start_c), HexCoordinates.RCToWorld(end_r, end_c));
        var (way, length) = (end - start, Vector3.Distance(start, end));
        lineRender.PointCount = 0;
        AddPoint(end);
        for (var i = (int)MathF.Ceiling(length / PointDistance) - 2; i > 0; i--)
            AddPoint(start + way * (PointDistance * i / length));
        AddPoint(start);
        SetLineEnable(true);
    }

    /// <summary>Follows cells, half a cell short of one end.</summary>
    /// <param name="rcIndexArray">Before the cells 1, to end early, or 2, to begin late, or another number for neither.</param>
    /// <param name="start_r">The window isn't used.</param>
    public void GenLinePositionHalf(int[]? rcIndexArray, int start_r, int start_c, int end_r, int end_c)
    {
        if (!HasWay(rcIndexArray, 3))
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

    /// <summary>Switches the line off when there is no way to draw.</summary>
    private bool HasWay(int[]? rcIndexArray, int least)
    {
        if (lineRender == null || rcIndexArray?.Length >= least)
            return lineRender != null;

        // Whoever shows the object again must not see the last way.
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
