/// <summary>Draws the ways of marching armies on the map. It draws nothing yet.</summary>
[LuaVisible]
public sealed class MarchPathLineHelper
{
    public static MarchPathLineHelper instance { get; } = new();

    /// <summary>Takes the window of cells outside of which no line is drawn; the ends are exclusive.</summary>
    public void UpdateRenderView(int start_r, int start_c, int end_r, int end_c)
    {
    }

    public void ReDrawAllSolidLine()
    {
    }

    public void ReDrawDottedLine(int startR, int startC, int endR, int endC)
    {
    }

    public void DrawBoarders()
    {
    }
}
