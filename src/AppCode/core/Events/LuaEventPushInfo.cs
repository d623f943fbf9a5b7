namespace GameEngine.Utils;

/// <summary>A script listener, or a queued request to add or remove one.</summary>
/// <param name="lua_self">If not null, passed as the first argument.</param>
internal readonly record struct LuaEventPushInfo(ILuaFunction? call_back, bool is_add, object? lua_self)
{
    public bool HasFunction => call_back is { IsReleased: false };

    /// <summary>Whether two listeners have the same function and the same first argument.</summary>
    public bool IsSame(LuaEventPushInfo other) => Equals(call_back, other.call_back) && Equals(lua_self, other.lua_self);
}
