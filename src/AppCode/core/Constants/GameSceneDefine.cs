namespace GameEngine.Utils;

/// <summary>Converts between scene positions and the game logic's positions, which are 2D and 100 times as large.</summary>
public static class GameSceneDefine
{
    public const float LOGIC_TO_WORD = 100;
    public const float WORD_TO_LOGIC = 0.01f;

    public static float Scene2Logic(float value) => value * LOGIC_TO_WORD;

    public static float Logic2Scene(float value) => value * WORD_TO_LOGIC;

    public static Vector2 Scene2Logic(Vector3 position) => new Vector2(position.X, position.Z) * LOGIC_TO_WORD;

    public static Vector3 Logic2Scene(float x, float y) => new Vector3(x, 0, y) * WORD_TO_LOGIC;
}
