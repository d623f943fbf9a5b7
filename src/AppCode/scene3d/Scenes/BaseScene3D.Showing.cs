namespace GameEngine.SceneNS;

// The visibility of the scene, and its fog. If the fog is loaded while the scene is hidden, it is applied later.
public sealed partial class BaseScene3D
{
    private SceneFog? _fog;

    /// <summary>Whether the current scene's animators and effects are enabled. A new scene starts with both.</summary>
    private bool _areAnimatorsOn = true;
    private bool _areEffectsOn = true;

    /// <summary>Fog values from the scripts. Values greater than 0 replace those of the fog file.</summary>
    private float _requestedFogDensity;
    private float _requestedFogStart;
    private float _requestedFogEnd;

    public void SetSceneVisible(bool visible)
    {
        var root = _sceneRoot;
        if (root == null)
            return;

        _isVisible = visible;
        root.SetActive(visible);

        // Scripts that were enabled or disabled may have loaded another scene or changed the visibility again.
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

        // Keep an existing navigation mesh, since characters may be walking on it.
        if (pathFinder == null)
            MakePathFinder();
    }

    /// <summary>Shows or hides the static objects.</summary>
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

    /// <summary>Applies the fog as it is defined in the file, without the scripts' values.</summary>
    public void ResetFogData()
    {
        if (_fog != null && _sceneRoot != null)
            _fog.Show();
        else
            SceneFog.Hide();
    }

    public void SetFogDensity(float density)
    {
        _requestedFogDensity = density;
        if (_fogFile.IsDone && IsSeen)
            Engine.Current.Graphics.Look.FogDensity = density;
    }

    public void SetFogDistance(float start, float end)
    {
        (_requestedFogStart, _requestedFogEnd) = (start, end);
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
            Density = _requestedFogDensity > 0 ? _requestedFogDensity : _fog.Density,
            Start = _requestedFogStart > 0 ? _requestedFogStart : _fog.Start,
            End = _requestedFogEnd > 0 ? _requestedFogEnd : _fog.End,
        };
        own.Show();
    }
}
