using System.Net;
using GameEngine.Utils;
using Test;

// Starts the server that test drivers connect to.
public sealed partial class Launcher
{
    partial void StartQaServer()
    {
        var settings = Engine.Current.Settings;
        if (settings.GetInt("qa_server") != 1 || SceneObject.Find("Qa") != null)
            return;

        var listenAddress = IPAddress.Loopback;
        if (settings.GetString("qa_address") is { Length: > 0 } address)
        {
            if (!IPAddress.TryParse(address, out listenAddress))
            {
                GameLogger.Error("No test driver can connect: {0} isn't an IP address.", address);
                return;
            }

            GameLogger.Warning("Anyone who can connect to {0} can run scripts in this game.", address);
        }

        var server = new SceneObject("Qa").AddComponent<QaManager>();
        server.ListenAddress = listenAddress;
        server.startTcpServer();
    }
}
