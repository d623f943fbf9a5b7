using System.Diagnostics;
using System.Text;
using GameEngine.Utils;

namespace Test;

/// <summary>Functions that scripts call during automated tests.</summary>
[LuaVisible]
public sealed class LuaCallQaHelper
{
    private const string InterpreterSetting = "qa_replay_interpreter";
    private const string ScriptSetting = "qa_replay_script";

    public static QaManager? mgr;

    public static SceneObject? GetFirstObjByPosition(Vector2 position) =>
        UIOperateMgr.GetInstance().GetFirstObjByPosition(position.X, position.Y);

    /// <summary>Sends the scripts' response to all test drivers. It answers the last request whose response was deferred.</summary>
    public static void SendToAll(string str)
    {
        if (mgr == null && SceneObject.Find("Qa") is SceneObject found)
            mgr = found.GetComponent<QaManager>();
        if (mgr != null)
            mgr.SendToAll(str);
    }

    /// <summary>Starts the replay tool from the settings. Does nothing if no tool is set.</summary>
    /// <param name="interpreter">Unused, like <paramref name="recording"/>.</param>
    public static void PlayRecordingFile(string interpreter, string recording, string fileName)
    {
        var settings = Engine.Current.Settings;
        var (program, script) = (settings.GetString(InterpreterSetting), settings.GetString(ScriptSetting));
        if (program == "" || script == "")
            return;

        var start = new ProcessStartInfo(program, [script, fileName])
        {
            CreateNoWindow = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            StandardOutputEncoding = Encoding.UTF8,
            StandardErrorEncoding = Encoding.UTF8,
        };
        var process = new Process { StartInfo = start };
        process.OutputDataReceived += static (_, line) =>
        {
            // Null marks the end of the output.
            if (line.Data != null)
                GameLogger.Info($"python:{line.Data}");
        };
        process.ErrorDataReceived += static (_, line) =>
        {
            if (line.Data != null)
                GameLogger.Error($"python:{line.Data}");
        };
        process.Start();
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        _ = DisposeAfterExit(process);
    }

    /// <summary>Disposes the process after it has exited and its remaining output was read.</summary>
    private static async Task DisposeAfterExit(Process process)
    {
        using var _ = process;
        await process.WaitForExitAsync();
    }
}
