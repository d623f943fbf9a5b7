namespace GameEngine.SceneNS;

/// <summary>Whose buff it is, as the player sees it.</summary>
public enum BUFF_RELATION : byte
{
    ENEMY,
    FRIEND,
}
