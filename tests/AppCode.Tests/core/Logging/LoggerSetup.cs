using System.Runtime.CompilerServices;
using GameEngine.Utils;
using Plugins.Base;

namespace AppCode.Tests.core.Logging;

internal static class LoggerSetup
{
    /// <summary>Without the repeat filter, tests don't lose messages that others have logged before them.</summary>
    [ModuleInitializer]
    internal static void HearEverything()
    {
        GameLogger.Release();
        BaseLogger.Init();
    }
}
