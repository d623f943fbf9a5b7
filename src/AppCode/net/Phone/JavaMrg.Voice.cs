using Plugins.Utils;

namespace GameEngine.Utils;

public sealed partial class JavaMrg
{
    /// <summary>The player's speech as recognized so far.</summary>
    private string? _spokenText;

    private EndTalkCallFunc? _onTalkEnd;
    private EndPlayMusicCallFunc? _onMusicEnd;
    private JavaCallback? _sdkListener;

    [LuaVisible]
    public delegate void EndTalkCallFunc();

    [LuaVisible]
    public delegate void EndPlayMusicCallFunc(string msg);

    [LuaVisible]
    public delegate void JavaCallback(string msg);

    public void setEndTalkFun(EndTalkCallFunc? f) => _onTalkEnd = f;

    public void setEndPlayMusicCallFunc(EndPlayMusicCallFunc? f) => _onMusicEnd = f;

    public void setSdkLuaListener(JavaCallback? f) => _sdkListener = f;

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
                FileWork.Write(savePath, bytes);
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
}
