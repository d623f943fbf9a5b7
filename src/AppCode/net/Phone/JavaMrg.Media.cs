using System.Collections;
using Plugins.Utils;

namespace GameEngine.Utils;

// Voice messages, the callbacks of phone features, and screenshots.
public sealed partial class JavaMrg : IStep
{
    /// <summary>The player's speech as recognized so far.</summary>
    private string? _spokenText;

    private EndTalkCallFunc? _onTalkEnd;
    private EndPlayMusicCallFunc? _onMusicEnd;
    private JavaCallback? _sdkListener;
    private bool _needsCapture;
    private Texture2D? _captureTexture;
    private Rect _captureArea;
    private bool _isCaptured;

    /// <summary>Path of the last saved screenshot.</summary>
    public string drawPath { get; private set; } = "";

    public void setEndTalkFun(EndTalkCallFunc? f) => _onTalkEnd = f;

    public void setEndPlayMusicCallFunc(EndPlayMusicCallFunc? f) => _onMusicEnd = f;

    public void setSdkLuaListener(JavaCallback? f) => _sdkListener = f;

    /// <summary>Appends recognized speech.</summary>
    public void ShowMessage(string msg) => _spokenText += msg;

    public string? getCurRecordMsg() => _spokenText;

    /// <summary>Ends a recording. The callback can still read the recognized text, which is cleared afterwards.</summary>
    public void endTalk(string msg)
    {
        if (_onTalkEnd == null)
            return;

        _onTalkEnd();
        _spokenText = "";
    }

    public void endPlayMusic(string msg) => _onMusicEnd?.Invoke(msg);

    public void onSdkCallback(string msg) => _sdkListener?.Invoke(msg);

    /// <summary>Saves a voice message unless the file exists already.</summary>
    public void writeByteToFile(LuaByteBuffer buffStr, string savePath)
    {
        if (buffStr.buffer is not { Length: > 0 } bytes)
            return;

        try
        {
            FileUtils.MakeSureDirExists(VoiceFolder);
            if (!File.Exists(savePath))
                FileOperations.Write(savePath, bytes);
        }
        catch (Exception exception)
        {
            GameConsole.Error($"语音存储文件失败(ChatMode.writeByteToFile):{exception.Message}");
        }
    }

    /// <summary>Reads a voice message. Returns a single zero byte if the file can't be read.</summary>
    public LuaByteBuffer readFileToeString(string path)
    {
        try
        {
            return new LuaByteBuffer(File.ReadAllBytes(path));
        }
        catch (Exception exception)
        {
            GameConsole.Error($"找不到语音文件：error={exception.Message}");
            return new LuaByteBuffer([0]);
        }
    }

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
        StartCoroutine(CaptureScreen(_captureTexture, _captureArea));
    }

    private IEnumerator CaptureScreen(Texture2D texture, Rect area)
    {
        yield return WaitForEndOfFrame.Instance;
        if (texture == null)
            yield break;

        var left = Math.Min(area.x, area.XMax);
        var bottom = Engine.Current.Window.Height - Math.Max(area.y, area.YMax);
        texture.ReadPixels(new Rect(left, bottom, Math.Abs(area.width), Math.Abs(area.height)));
        texture.Apply();
        _isCaptured = true;
        EventDispatcher.TriggerLuaEvent("SCREENSHOT_FINISH");
    }

    [LuaVisible]
    public delegate void EndTalkCallFunc();

    [LuaVisible]
    public delegate void EndPlayMusicCallFunc(string msg);

    [LuaVisible]
    public delegate void JavaCallback(string msg);
}
