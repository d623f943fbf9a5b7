using Plugins.Base;

namespace GameEngine.Utils;

/// <summary>The task host as game code knows it.</summary>
[LuaVisible]
public static class CoroutineHelper
{
    public static BaseCoroutineHelper Instance => BaseCoroutineHelper.Instance;
}
