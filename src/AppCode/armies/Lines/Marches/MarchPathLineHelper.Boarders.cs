// Draws the edges of the visible area for debugging.
public sealed partial class MarchPathLineHelper
{
    private readonly LineRenderer?[] _borderLines = new LineRenderer?[4];

    internal bool debugFlag;

    /// <summary>Draws the edges where march lines are clipped, if <see cref="debugFlag"/> is set.</summary>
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
