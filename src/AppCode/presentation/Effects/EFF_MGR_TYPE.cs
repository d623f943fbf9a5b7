namespace GameEngine.EffectNS;

/// <summary>The owner type of an effect. Also the last digit of the effect's ID.</summary>
[LuaVisible]
public enum EFF_MGR_TYPE
{
    Common = 0,
    UI = 1,
    Battle = 2,
    Custom = 3,
    ARShow = 4,
    MiniBattle = 5,

    /// <summary>Number of types.</summary>
    MAX_EFF_MGR_TYPE = 6,
}
