namespace GameEngine.SceneNS;

/// <summary>The actions that a character can perform at a point of its path. Files and scripts use the numbers.</summary>
public enum Action_Type
{
    无 = 0,
    停留 = 1,
    语音气泡框 = 2,
    改变动作 = 3,
    随机移动 = 4,
}
