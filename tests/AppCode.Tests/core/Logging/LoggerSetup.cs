using System.Runtime.CompilerServices;
using GameEngine.Utils;
using Plugins.Base;

namespace AppCode.Tests.core.Logging;

internal static class LoggerSetup
{
    /// <summary>Disables the repeat filter, which would drop messages that earlier tests have logged.</summary>
    [ModuleInitializer]
    internal static void DisableRepeatFilter()
    {
        GameLogger.Release();
        BaseLogger.Init();
    }
}
