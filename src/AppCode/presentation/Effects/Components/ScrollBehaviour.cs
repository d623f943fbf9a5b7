namespace Game.Extend.Effect;

/// <summary>Scrolls a texture over its object.</summary>
public sealed class ScrollBehaviour : Component, ILateStep
{
    public int materialIndex;

    /// <summary>In texture widths and heights per second.</summary>
    public Vector2 uvAnimationRate = Vector2.UnitX;

    public string textureName = "_MainTex";

    private Vector2 _uvOffset;
    private Renderer? _renderer;

    void ILateStep.LateStep(in FrameTime time)
    {
        _uvOffset += uvAnimationRate * time.DeltaTime;
        if (_renderer == null || !_renderer.Enabled || _renderer.GetMaterial(materialIndex) is not Material material)
            return;

        material.SetTextureScaleOffset(textureName, material.GetTextureScaleOffset(textureName).Scale, _uvOffset);
    }

    protected override void OnCreated() => _renderer = SceneObject.GetComponent<Renderer>();
}
