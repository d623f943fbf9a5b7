namespace GameEngine.SceneNS;

/// <summary>Types of conditions for effects. Files and scripts use <see cref="Condition.Code"/> instead of these numbers.</summary>
public enum Condition_Type
{
    无 = 0,
    画面等级 = 1,

    /// <summary>Can't be saved, because it has no code.</summary>
    主城等级 = 2,
    任务ID = 3,
    昼夜 = 4,
    建筑有无 = 5,
}
