using Plugins.Base;

namespace GameEngine.Utils;

/// <summary>Gives game code access to <see cref="BaseCoroutineHelper"/>.</summary>
[LuaVisible]
public static class CoroutineHelper
{
    public static BaseCoroutineHelper Instance => BaseCoroutineHelper.Instance;
}
