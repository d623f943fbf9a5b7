namespace GameEngine.SceneNS;

/// <param name="center_rc">The RC index of the granary's center cell.</param>
public sealed record GNpcGranaryLuaData(int barn_id, string? barn_name, int barn_lv, int state_id, int sub_state, int center_rc);
