namespace GameEngine.EffectNS;

/// <summary>Who an effect belongs to; also the last digit of its number.</summary>
[LuaVisible]
public enum EFF_MGR_TYPE
{
    Common = 0,
    UI = 1,
    Battle = 2,
    Custom = 3,
    ARShow = 4,
    MiniBattle = 5,

    /// <summary>How many there are.</summary>
    MAX_EFF_MGR_TYPE = 6,
}
