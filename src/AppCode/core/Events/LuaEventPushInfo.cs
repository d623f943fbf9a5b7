namespace GameEngine.Utils;

/// <summary>A script's listener, or the wish to add or remove one.</summary>
/// <param name="lua_self">Comes first among the values of a call, when given.</param>
internal readonly record struct LuaEventPushInfo(ILuaFunction? call_back, bool is_add, object? lua_self)
{
    public bool HasFunction => call_back is { IsReleased: false };

    /// <summary>Whether both call the same function for the same object.</summary>
    public bool IsSame(LuaEventPushInfo other) => Equals(call_back, other.call_back) && Equals(lua_self, other.lua_self);
}
