using System.Collections;
using Plugins.Utils;

namespace GameEngine.Utils;

public sealed partial class JavaMrg : IStep
{
    /// <summary>Whether a capture waits for its frame.</summary>
    private bool drawFlag;

    private Texture2D? draw_tex;
    private Rect rect;
    private bool _isCaptured;

    /// <summary>Where the last screenshot was saved.</summary>
    public string drawPath { get; private set; } = "";

    /// <summary>Copies a part of the screen into a texture; the event "SCREENSHOT_FINISH" tells when it is there.</summary>
    /// <param name="desty">Counted downwards from the upper edge; the size may be negative.</param>
    public void CaptureScreenshot(Texture2D? io_tex, int destx, int desty, int width, int height)
    {
        draw_tex = io_tex;
        rect = new Rect(destx, desty, width, height);
        drawFlag = true;
        _isCaptured = false;
    }

    /// <summary>Writes the copied part as a PNG file.</summary>
    public void CaptureScreenshotSave(string path)
    {
        if (!_isCaptured || draw_tex == null)
        {
            GameLogger.Error("截图保存出错");
            return;
        }

        drawPath = path;
        FileUtils.CreateBinFile(path, draw_tex.EncodePng());
    }

    void IStep.Step(in FrameTime time)
    {
        if (!drawFlag || draw_tex == null)
            return;

        drawFlag = false;
        StartTask(Capture(draw_tex, rect));
    }

    private IEnumerator Capture(Texture2D texture, Rect area)
    {
        yield return WaitEndOfFrame.Instance;
        if (texture == null)
            yield break;

        var left = Math.Min(area.x, area.XMax);
        var bottom = Engine.Current.Window.Height - Math.Max(area.y, area.YMax);
        texture.ReadPixels(new Rect(left, bottom, Math.Abs(area.width), Math.Abs(area.height)));
        texture.Apply();
        _isCaptured = true;
        EventDispatcher.TriggerLuaEvent("SCREENSHOT_FINISH");
    }
}
