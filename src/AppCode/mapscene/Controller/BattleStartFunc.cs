namespace GameEngine.SceneNS;

/// <summary>Called when the view is close enough to a city for its battle to start.</summary>
/// <param name="scale">The scale of armies in the battle.</param>
[LuaVisible]
public delegate void BattleStartFunc(int r, int c, float scale);
