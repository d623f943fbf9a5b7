using System.Collections;
using Plugins.Utils;

namespace GameEngine.Utils;

public sealed partial class JavaMrg : IStep
{
    private bool _needsCapture;
    private Texture2D? _captureTexture;
    private Rect _captureArea;
    private bool _isCaptured;

    /// <summary>Path of the last saved screenshot.</summary>
    public string drawPath { get; private set; } = "";

    /// <summary>Copies a part of the screen into a texture, then triggers the event "SCREENSHOT_FINISH".</summary>
    /// <param name="desty">Pixels from the top of the screen. Width and height may be negative.</param>
    public void CaptureScreenshot(Texture2D? io_tex, int destx, int desty, int width, int height)
    {
        _captureTexture = io_tex;
        _captureArea = new Rect(destx, desty, width, height);
        _needsCapture = true;
        _isCaptured = false;
    }

    /// <summary>Saves the last capture as a PNG file.</summary>
    public void CaptureScreenshotSave(string path)
    {
        if (!_isCaptured || _captureTexture == null)
        {
            GameLogger.Error("截图保存出错");
            return;
        }

        drawPath = path;
        FileUtils.CreateBinFile(path, _captureTexture.EncodePng());
    }

    void IStep.Step(in FrameTime time)
    {
        if (!_needsCapture || _captureTexture == null)
            return;

        _needsCapture = false;
        StartTask(Capture(_captureTexture, _captureArea));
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
