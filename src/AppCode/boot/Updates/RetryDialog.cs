using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Lets the player try again or leave after something has failed.</summary>
internal static class RetryDialog
{
    /// <param name="text">Gives the text of a key.</param>
    /// <param name="code">Tells the makers what has failed.</param>
    public static void Show(Func<string, string> text, string messageKey, int code, Action retry)
    {
        if (BaseNativeProxy.Instance is BaseNativeProxy proxy)
            proxy.showConfirm(text("Prompt"), $"{text(messageKey)}({code})", text("Retry"), text("Exit"), Retry, proxy.exit);

        void Retry()
        {
            HttpConnections.Renew();
            retry();
        }
    }
}
