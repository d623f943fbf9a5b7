namespace GameEngine.SceneNS;

/// <summary>What an army marches for. It decides which cells it may start from and end on.</summary>
[LuaVisible]
public enum PathType
{
    March = 1,
    WithDraw = 2,
    Attack = 3,
}
