namespace GameEngine.SceneNS;

// What of the scene is seen, and its fog. Fog that arrives while the scene is hidden waits until it is shown.
public sealed partial class BaseScene3D
{
    private SceneFog? _fog;

    /// <summary>What the present scene shows; each one comes with both.</summary>
    private bool _areAnimatorsOn = true;
    private bool _areEffectsOn = true;

    /// <summary>The scripts' own values; they win over the file's when they are above 0.</summary>
    private float _wantedFogDensity;
    private float _wantedFogStart;
    private float _wantedFogEnd;

    public void SetSceneVisible(bool visible)
    {
        var root = _sceneRoot;
        if (root == null)
            return;

        _isVisible = visible;
        root.SetActive(visible);

        // The scripts that wake or sleep with it may have wanted something else.
        if (!ReferenceEquals(_sceneRoot, root) || _isVisible != visible)
            return;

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
        if (_sceneRoot == null || enable == _areAnimatorsOn)
            return;

        _areAnimatorsOn = enable;
        var animators = new List<Animator>();
        _sceneRoot.GetAllInChildren(animators, includeInactive: true);
        foreach (var animator in animators)
            animator.Enabled = enable;
    }

    public void EnableSceneFx(bool enable)
    {
        if (_sceneRoot == null || enable == _areEffectsOn)
            return;

        _areEffectsOn = enable;
        if (_sceneRoot.Transform.Find("scene/static/tx") is not Transform effects)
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
        if (_fog != null && _sceneRoot != null)
            _fog.Show();
        else
            SceneFog.Hide();
    }

    public void SetFogDensity(float density)
    {
        _wantedFogDensity = density;
        if (_fogFile.IsDone && IsSeen)
            Engine.Current.Graphics.Look.FogDensity = density;
    }

    public void SetFogDistance(float start, float end)
    {
        (_wantedFogStart, _wantedFogEnd) = (start, end);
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
            Density = _wantedFogDensity > 0 ? _wantedFogDensity : _fog.Density,
            Start = _wantedFogStart > 0 ? _wantedFogStart : _fog.Start,
            End = _wantedFogEnd > 0 ? _wantedFogEnd : _fog.End,
        };
        own.Show();
    }
}
