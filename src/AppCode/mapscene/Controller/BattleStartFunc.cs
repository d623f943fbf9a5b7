namespace GameEngine.SceneNS;

/// <summary>Tells that the view is near enough to a city for its battle.</summary>
/// <param name="scale">The size of armies there.</param>
[LuaVisible]
public delegate void BattleStartFunc(int r, int c, float scale);
