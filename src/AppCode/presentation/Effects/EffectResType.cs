namespace GameEngine.EffectNS;

/// <summary>The folder of an effect's asset.</summary>
[LuaVisible]
public enum EffectResType
{
    Common = 0,
    Main = 1,
    Skill = 2,
    UI = 3,
}
