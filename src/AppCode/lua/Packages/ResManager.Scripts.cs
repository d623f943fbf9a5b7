namespace GameEngine.ResNS;

public sealed partial class ResManager
{
    partial void CollectScriptGarbage() => LuaScriptMgr.GetInstanceOrNull()?.LuaGC(false);
}
