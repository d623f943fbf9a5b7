using System.Net;
using GameEngine.Utils;
using Test;

/// <summary>The server for test drivers.</summary>
public sealed partial class Launcher
{
    partial void StartQaServer()
    {
        var settings = Engine.Current.Settings;
        if (settings.GetInt("qa_server") != 1 || SceneObject.Find("Qa") != null)
            return;

        var server = new SceneObject("Qa").AddComponent<QaManager>();
        if (settings.GetText("qa_address") is { Length: > 0 } address)
        {
            server.Address = IPAddress.Parse(address);
            GameLogger.Warning("Whoever reaches {0} can run scripts in this game.", address);
        }

        server.startTcpServer();
    }
}
