namespace GameEngine.SceneNS;

/// <summary>Loads one numbered 3D scene.</summary>
[LuaVisible]
public sealed class BaseScene3D
{
    public LoadScene3DCB? onSceneLoaded;

    public PathFinderHelper? pathFinder;

    public bool isSceneInited => false;

    public int sceneID => 0;

    public void LoadScene(int scene_id, bool load_navmesh)
    {
    }

    public void UnloadScene()
    {
    }

    public void SetLightMapState(bool is_need)
    {
    }

    public void SetSkyboxState(bool is_need)
    {
    }

    public void SetSceneVisible(bool visible)
    {
    }

    public void SetSceneRenderable(bool visible)
    {
    }

    public void EnableSceneAnimator(bool enable)
    {
    }

    public void EnableSceneFx(bool enable)
    {
    }

    public void ResetFogData()
    {
    }

    public void SetFogDensity(float density)
    {
    }

    public void SetFogDistance(float start, float end)
    {
    }

    public SceneObject? GetSceneGameObject() => null;
}
