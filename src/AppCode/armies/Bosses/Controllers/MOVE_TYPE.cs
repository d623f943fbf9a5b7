namespace GameEngine.CharaSLG;

internal enum MOVE_TYPE
{
    STAND = 1,
    RUN = 2,
}
