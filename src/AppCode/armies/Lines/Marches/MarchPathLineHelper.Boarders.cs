// The edges of the window, for developers.
public sealed partial class MarchPathLineHelper
{
    private readonly LineRenderer?[] _borderLines = new LineRenderer?[4];

    /// <summary>Whether the edges are drawn.</summary>
    internal bool debugFlag;

    /// <summary>Shows developers where marches are cut.</summary>
    public void DrawBoarders()
    {
        if (!debugFlag)
            return;

        var corners = _window.Corners;
        for (var i = 0; i < _borderLines.Length; i++)
        {
            if (_borderLines[i] == null)
                _borderLines[i] = CreateLineRender(new SceneObject($"boarder{i}"), new Color(1, 0, 0), (int)LineType.Dotted, null);
            _borderLines[i]!.SetPoints([corners[i], corners[(i + 1) % corners.Length]]);
        }
    }
}
