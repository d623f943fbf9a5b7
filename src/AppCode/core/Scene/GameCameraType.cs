namespace GameEngine.Utils;

[LuaVisible]
public enum GameCameraType
{
    None,
    Camera_3D,
    Camera_MainCity,
}
