namespace GameEngine.SceneNS;

/// <summary>Whether an area of effect belongs to an enemy or a friend of the player.</summary>
public enum BUFF_RELATION : byte
{
    ENEMY,
    FRIEND,
}
