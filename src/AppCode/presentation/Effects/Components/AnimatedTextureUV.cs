namespace Game.Extend.Effect;

/// <summary>Loops a sprite sheet animation, in sync with all objects that have the same settings.</summary>
public sealed class AnimatedTextureUV : Component, IStep
{
    public int uvAnimationTileX = 8;
    public int uvAnimationTileY = 4;
    public int frameMax = 32;
    public float framesPerSecond = 10;

    private Renderer? _renderer;

    void IStep.Step(in FrameTime time)
    {
        if (_renderer != null)
            SpriteSheet.Show(_renderer.Material!, SpriteSheet.GetFrameIndex(time.Time, framesPerSecond) % frameMax, uvAnimationTileX, uvAnimationTileY);
    }

    protected override void OnCreated() => _renderer = SceneObject.GetComponent<Renderer>();
}
