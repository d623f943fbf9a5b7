using System.Collections.Concurrent;

namespace Plugins.Utils;

/// <summary>The native layer on desktops, which the program itself provides.</summary>
public sealed class DesktopNativeBridge : INativeBridge
{
    private readonly ConcurrentQueue<(string Method, string Text)> _pendingMessages = [];
    private string _receiverName = "";

    public required string VersionName { get; init; }

    /// <summary>The app's ID in app stores.</summary>
    public required string PackageId { get; init; }

    public required Action<ConfirmDialog> ShowDialog { get; init; }

    public required Action Quit { get; init; }

    public required Action Restart { get; init; }

    public object? Call(string method, params object?[] args)
    {
        switch (method, args)
        {
            case ("setDefaultCallbackGameObj", [string name]):
                _receiverName = name;
                return null;
            case ("checkAppReady", [string, string callback]):
                Send(callback, "");
                return null;
            case ("showConfirm", [string title, string message, string ok, string cancel, string id]):
                ShowDialog(new ConfirmDialog(title, message, ok, cancel,
                    isOk => Send("callback_showConfirm", $"{id}\n{(isOk ? 1 : 0)}")));
                return null;
            case ("exit", []):
                Quit();
                return null;
            case ("getVersionName", []):
                return VersionName;
            case ("getOSVersion", []):
                return Environment.OSVersion.VersionString;
            case ("getMno", []):
                return "none";
            default:
                throw new MissingMethodException($"The native layer has no method {method} with {args.Length} arguments.");
        }
    }

    public string CallWithJson(string method, string argsJson)
    {
        switch (method)
        {
            case "UtilsManager.getVersionName":
                return VersionName;
            case "UtilsManager.getNetworkStatus":
                return Device.Reachability == Reachability.None ? "1" : "3";
            case "getBundleId":
                return PackageId;
            case "SdkManager.getIsDowningApk":
                return "0";
            case "SdkManager.restart":
                Restart();
                return "";
            default:
                return "";
        }
    }

    /// <summary>Queues a message for the object that the game registered last. Can be used on any thread.</summary>
    public void Send(string method, string text) => _pendingMessages.Enqueue((method, text));

    /// <summary>Delivers the queued messages. Called every frame.</summary>
    public void DeliverMessages()
    {
        // Messages that are queued during the delivery wait for the next frame.
        for (var count = _pendingMessages.Count; count > 0 && _pendingMessages.TryDequeue(out var message); count--)
        {
            var receiver = SceneObject.Find(_receiverName);
            if (receiver != null)
                receiver.SendMessage(message.Method, message.Text);
            else
                GameConsole.Warn($"There is no object {_receiverName} for the message {message.Method}.");
        }
    }
}
