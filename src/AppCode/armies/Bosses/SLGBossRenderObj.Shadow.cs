namespace GameEngine.CharaSLG;

// The boss's blob shadow.
internal abstract partial class SLGBossRenderObj
{
    private readonly GroundShadow _shadow = new(movesWithSize: false);
    private bool _showShadow = true;

    public bool showShadow
    {
        get => _showShadow;
        set
        {
            _showShadow = value;
            ShowShadow();
        }
    }

    /// <summary>Removes the shadow and creates it again.</summary>
    public void RefrashShadow()
    {
        removeShadow();
        CreateShadow();
    }

    public void removeShadow() => _shadow.Remove();

    /// <summary>Hides the shadow unless the boss is opaque, since the shadow can't fade.</summary>
    public void setShadowAlpha(float alpha)
    {
        if (_showShadow)
            _shadow.IsShown = alpha >= 1;
    }

    private void CreateShadow()
    {
        if (_renderInfo == null || isDispose)
            return;

        _shadow.Create(Transform, _renderInfo.model_id);
        ShowShadow();
    }

    private void ShowShadow() => _shadow.IsShown = _isModelVisible && _showShadow;
}
