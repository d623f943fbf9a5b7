namespace GameEngine.ResNS;

public sealed partial class ResManager
{
    partial void CollectScripts() => LuaScriptMgr.GetInstanceOrNull()?.LuaGC(false);
}
