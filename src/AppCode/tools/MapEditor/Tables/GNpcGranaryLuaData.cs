namespace GameEngine.SceneNS;

/// <param name="center_rc">RC index of its middle cell.</param>
public sealed record GNpcGranaryLuaData(int barn_id, string? barn_name, int barn_lv, int state_id, int sub_state, int center_rc);
