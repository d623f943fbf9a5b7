namespace AppCode.Tests.armies;

public sealed class LineShapeTests : LineTest
{
    [Fact]
    public void BoxLine_DrawsRotatedOutlineAroundOrigin()
    {
        var box = new SceneObject("box").AddComponent<BoxLine>();
        (box.origin, box.width, box.height) = (new Vector3(10, 0, 20), 4, 2);
        _game.RunFrames();
        Assert.Equal([new(8, 0, 19), new(12, 0, 19), new(12, 0, 21), new(8, 0, 21), new(8, 0, 19)], box.lineRender!.Points.ToArray());
        Assert.True(box.lineRender.Enabled);

        box.rotation = 90;
        _game.RunFrames();
        Assert.InRange(Vector3.Distance(new Vector3(9, 0, 22), box.lineRender.Points[0]), 0, 0.001f);
        var material = new Material(PathLineMaterialCache.Linepoint!);
        (box.color, box.lineMat) = (new Color(1, 0, 0), material);
        Assert.Equal((new Color(1, 0, 0), material), (box.lineRender.StartColor, box.lineRender.SharedMaterial));
        box.SetEnable(false);
        Assert.False(box.lineRender.Enabled);
        box.SetEnable(true);
        Assert.True(box.lineRender.Enabled);
        box.width = 0;
        _game.RunFrames();
        Assert.False(box.lineRender.Enabled);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(30)]
    public void CircleRenderer_DrawsClosedCircleAroundObject(int segments)
    {
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        var circle = LineRenderHelper.CreateCircleRender(parent, Color.White, new Vector3(1, 2, 3), 5, segments, 3000);
        parent.SetActive(true);
        _game.RunFrames();
        var line = circle.GetComponent<LineRenderer>()!;
        Assert.Equal((segments + 1, new Vector3(5, 0, 0)), (line.PointCount, line.Points[0]));
        Assert.Equal(line.Points[0], line.Points[^1]);
        Assert.Equal((new Vector3(1, 2, 3), false, -1), (circle.Transform.Position, line.UsesWorldSpace, line.SharedMaterial!.RenderQueue));

        // The number of segments is limited.
        circle.GetComponent<CircleLine>()!.positionCount = int.MaxValue;
        _game.RunFrames();
        Assert.Equal(10_001, line.PointCount);

        var path = LineRenderHelper.CreateLineRenderEx(parent, Color.White, [new(1, 2, 3, 9), new(4, 5, 6, 9)], true);
        Assert.Equal("line_path2", path.Name);
        Assert.Equal(new Vector3(4, 5, 6), path.GetComponent<LineRenderer>()!.Points[1]);
    }

    [Theory]
    [InlineData(1, 2, false)]
    [InlineData(2, 1, true)]
    [InlineData(1, 1, true)]
    public void PathLines_ShowOnlyHigherPriority_WhenTargetsAreMutual(int priority, int otherPriority, bool isFirstShown)
    {
        var (first, second) = (AddLine(0, priority), AddLine(20, otherPriority));
        (first.targetTrans, second.targetTrans) = (second.Transform, first.Transform);
        _game.RunFrames(5);
        Assert.Equal((isFirstShown, !isFirstShown), (first.GetLineEnable(), second.GetLineEnable()));

        // The hidden line appears again.
        var (shown, hidden) = isFirstShown ? (first, second) : (second, first);
        shown.targetPos = new Vector3(0, 0, 50);
        _game.RunFrames(2);
        Assert.True(shown.GetLineEnable() && hidden.GetLineEnable());
        shown.SceneObject.DestroyNow();
        _game.RunFrames(2);
        Assert.False(hidden.GetLineEnable());
    }

    [Fact]
    public void TargetPos_IsUsed_AfterTargetObjectIsDestroyed()
    {
        var (pathLine, target) = (AddLine(0, 1), new SceneObject("target"));
        pathLine.targetTrans = target.Transform;
        target.DestroyNow();
        pathLine.targetPos = new Vector3(50, 0, 0);
        _game.RunFrames(2);
        Assert.True(pathLine.GetLineEnable());
    }

    [Theory]
    [InlineData(11.9f, false)]
    [InlineData(12, true)]
    public void PathLine_IsShown_OnlyFromMinimumLength(float distance, bool isShown)
    {
        var pathLine = AddLine(0, 1);
        pathLine.targetPos = new Vector3(distance, 0, 0);
        _game.RunFrames(2);
        Assert.Equal(isShown, pathLine.GetLineEnable());
    }

    [Fact]
    public void LineIntersection_IsFound_UnlessLinesAreParallel()
    {
        var slope = PointLineOperate.Point2DToLine(new Point2D(0, 0), new Point2D(1, 1));
        Assert.Equal(new Line(-1, 1, 0), slope);
        Assert.Equal(slope, PointLineOperate.Point2DToLine(new Point2D(1, 1), new Point2D(0, 0)));
        var upright = PointLineOperate.Point2DToLine(new Point2D(2, 5), new Point2D(2, -3));
        Assert.Equal(new Line(8, 0, -16), upright);
        Assert.Equal(new Point2D(2, 2), PointLineOperate.GetIntersectPoint(slope, upright));
        Assert.True(PointLineOperate.GetIntersectPoint(slope, slope with { c = 4 }).IsNull());
        Assert.Equal("(1,234.5000, -2.0000)", new Point2D(1234.5, -2).ToString());
    }

    private static PathLine AddLine(float x, int priority)
    {
        var pathLine = new SceneObject("line").AddComponent<PathLine>();
        pathLine.Transform.Position = new Vector3(x, 0, 0);
        pathLine.priority = priority;
        return pathLine;
    }
}
