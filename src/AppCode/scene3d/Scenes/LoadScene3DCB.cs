namespace GameEngine.SceneNS;

/// <summary>Called when a scene is ready.</summary>
[LuaVisible]
public delegate void LoadScene3DCB(int scene_id);
