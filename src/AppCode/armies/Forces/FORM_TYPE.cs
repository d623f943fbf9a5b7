namespace GameEngine.CharaSLG;

/// <summary>An army's formation.</summary>
[LuaVisible]
public enum FORM_TYPE
{
    FORM_NORMAL = 0,
    FORM_SERGE = 1,
    FORM_ATTACK = 2,
    FORM_CONSTRUCT = 3,
    FORM_RETREAT = 4,
    FORM_FARM = 5,
    FORM_TRAIN = 6,
    FORM_DOOR1 = 7,
    FORM_DOOR2 = 8,
    FORM_DOOR3 = 9,
    FORM_DOOR4 = 10,
}
