/*
 * Forwards script garbage collection to LuaScriptMgr, and does nothing while no instance exists.
 */
namespace GameEngine.ResNS;

public sealed partial class ResManager
{
    private partial void CollectScriptGarbage() => LuaScriptMgr.GetInstanceOrNull()?.LuaGC(false);
}
