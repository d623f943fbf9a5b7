using Plugins.Base;

namespace GameEngine.Utils;

/// <summary>Another name for <see cref="BaseCoroutineHelper"/>, used by game code and scripts.</summary>
[LuaVisible]
public static class CoroutineHelper
{
    public static BaseCoroutineHelper Instance => BaseCoroutineHelper.Instance;
}
