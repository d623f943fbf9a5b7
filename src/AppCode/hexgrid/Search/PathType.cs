namespace GameEngine.SceneNS;

/// <summary>The purpose of a march, which decides which cells it can start from and lead to.</summary>
[LuaVisible]
public enum PathType
{
    March = 1,
    WithDraw = 2,
    Attack = 3,
}
