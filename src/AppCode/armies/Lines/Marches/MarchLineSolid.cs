using GameEngine.CharaSLG;
using GameEngine.SceneNS;

/// <summary>The visible part of the line from a marching army to its destination. Updated several times per second.</summary>
public sealed class MarchLineSolid : MarchLineBase
{
    internal int startRCIndex;
    internal int endRCIndex;

    private long _marchUid;

    private protected override LineType Type => LineType.Solid;

    /// <param name="startLinePos">The end of the visible part that is closer to the army.</param>
    internal void GenLinePosition(int startRCIndex, int endRCIndex, long marchUid, Vector3 startLinePos, Vector3 endLinePos)
    {
        if (lineRender == null)
            return;

        (this.startRCIndex, this.endRCIndex, _marchUid) = (startRCIndex, endRCIndex, marchUid);
        if (Vector3.Distance(startLinePos, endLinePos) < LineClipper.MinLineLength)
        {
            HideOrRemoveLine(endLinePos);
            return;
        }

        lineRender.PointCount = 2;
        lineRender.SetPoint(0, endLinePos);
        lineRender.SetPoint(1, startLinePos);
        SetLineEnable(true);
    }

    private protected override void Redraw()
    {
        var lines = MarchPathLineHelper.instance;
        var army = CharaSLGForceMgr.Instance.GetForce(_marchUid) ?? CharaSLGForceMgr.Instance.GetComplexForce(_marchUid);
        if (lines.CheckIsInView(startRCIndex, endRCIndex, army?.getPos() ?? Vector3.Zero, out var start, out var end))
            GenLinePosition(startRCIndex, endRCIndex, _marchUid, start, end);
        else
            lines.RecycleSolidLine(_marchUid);
    }

    /// <summary>Removes the march if the army has arrived. If the army has only left the view, the line is drawn again later.</summary>
    private void HideOrRemoveLine(Vector3 lineEnd)
    {
        SetLineEnable(false);
        if (Vector3.Distance(lineEnd, HexCoordinates.RCIndexToWorld(endRCIndex)) < LineClipper.MinLineLength)
            MarchPathLineHelper.instance.DelSolidLine(_marchUid);
        else
            MarchPathLineHelper.instance.RecycleSolidLine(_marchUid);
    }
}
