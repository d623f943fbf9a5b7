namespace GameEngine.SceneNS;

/// <summary>What of the scene is seen, and its fog. Fog that arrives while the scene is hidden waits until it is shown.</summary>
public sealed partial class BaseScene3D
{
    private SceneFog? _fog;

    /// <summary>What the present scene shows; each one comes with both.</summary>
    private bool _enableSceneAnimator = true;
    private bool _enableSceneFx = true;

    /// <summary>The scripts' own values; they win over the file's when they are above 0.</summary>
    private float _fogDesityNew;
    private float _fogStartDisNew;
    private float _fogEndDisNew;

    public void SetSceneVisible(bool visible)
    {
        if (_sceneGO == null)
            return;

        _isVisible = visible;
        _sceneGO.SetActive(visible);
        if (!visible)
        {
            SceneFog.Hide();
            pathFinder?.Dispose();
            pathFinder = null;
            return;
        }

        ResetFogData();
        ShowLight();

        // A scene that is seen keeps its ground: somebody may walk on it.
        if (pathFinder == null)
            MakePathFinder();
    }

    /// <summary>Shows or hides what never moves.</summary>
    public void SetSceneRenderable(bool visible)
    {
        if (_sceneStatic != null)
            _sceneStatic.SetActive(visible);
    }

    public void EnableSceneAnimator(bool enable)
    {
        if (_sceneGO == null || enable == _enableSceneAnimator)
            return;

        _enableSceneAnimator = enable;
        var animators = new List<Animator>();
        _sceneGO.GetAllInChildren(animators, includeInactive: true);
        foreach (var animator in animators)
            animator.Enabled = enable;
    }

    public void EnableSceneFx(bool enable)
    {
        if (_sceneGO == null || enable == _enableSceneFx)
            return;

        _enableSceneFx = enable;
        if (_sceneGO.Transform.Find("scene/static/tx") is not Transform effects)
            return;

        for (var i = 0; i < effects.ChildCount; i++)
        {
            var effect = effects.GetChild(i).SceneObject;
            if (effect.GetComponent<SceneObjDistHide>() != null)
                effect.SetActive(enable);
        }
    }

    /// <summary>Shows the fog as its file has it, without the scripts' values.</summary>
    public void ResetFogData()
    {
        if (_fog != null && _sceneGO != null)
            _fog.Show();
        else
            SceneFog.Hide();
    }

    public void SetFogDensity(float density)
    {
        _fogDesityNew = density;
        if (_fogFile.IsDone && IsSeen)
            Engine.Current.Graphics.Look.FogDensity = density;
    }

    public void SetFogDistance(float start, float end)
    {
        (_fogStartDisNew, _fogEndDisNew) = (start, end);
        if (_fogFile.IsDone && IsSeen)
            (Engine.Current.Graphics.Look.FogStart, Engine.Current.Graphics.Look.FogEnd) = (start, end);
    }

    private void OnFogLoaded()
    {
        _fog = SceneFog.Read(_fogFile.Asset);
        ShowFog();
    }

    private void ShowFog()
    {
        if (_fog == null || !IsSeen)
            return;

        var own = _fog with
        {
            Density = _fogDesityNew > 0 ? _fogDesityNew : _fog.Density,
            Start = _fogStartDisNew > 0 ? _fogStartDisNew : _fog.Start,
            End = _fogEndDisNew > 0 ? _fogEndDisNew : _fog.End,
        };
        own.Show();
    }
}
