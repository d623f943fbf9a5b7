namespace GameEngine.SceneNS;

/// <summary>What decides about an effect. Files and scripts know the kinds by their codes.</summary>
public enum Condition_Type
{
    无 = 0,
    画面等级 = 1,

    /// <summary>Has no code: it is lost in files.</summary>
    主城等级 = 2,
    任务ID = 3,
    昼夜 = 4,
    建筑有无 = 5,
}
