using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Lets the player retry or quit after a failure.</summary>
internal static class RetryDialog
{
    /// <param name="code">Shown in the message so that developers know what failed.</param>
    public static void Show(Func<string, string> getText, string messageKey, int code, Action retry)
    {
        if (BaseNativeProxy.Instance is BaseNativeProxy proxy)
            proxy.showConfirm(getText("Prompt"), $"{getText(messageKey)}({code})", getText("Retry"), getText("Exit"), Retry, proxy.exit);

        void Retry()
        {
            HttpConnections.RenewPooledClient();
            retry();
        }
    }
}
