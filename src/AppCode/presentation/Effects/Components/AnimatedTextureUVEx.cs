namespace Game.Extend.Effect;

/// <summary>Plays a sprite sheet animation whenever the component is enabled, once or in a loop.</summary>
public sealed class AnimatedTextureUVEx : Component, IStep
{
    public int uvAnimationTileX = 8;
    public int uvAnimationTileY = 4;
    public int frameMax = 32;
    public float framesPerSecond = 10;

    /// <summary>Whether to play the animation only once, and hide it afterwards.</summary>
    public bool isPlayOnce;

    private Renderer? _renderer;
    private float _beginTime;
    private bool _hasStop;

    void IStep.Step(in FrameTime time)
    {
        if (_renderer == null || (isPlayOnce && _hasStop))
            return;

        var frame = SpriteSheet.GetFrameIndex(time.Time - _beginTime, framesPerSecond);
        _hasStop = isPlayOnce && frame >= frameMax;
        if (_hasStop)
            SpriteSheet.Hide(_renderer.Material!);
        else
            SpriteSheet.Show(_renderer.Material!, frame % frameMax, uvAnimationTileX, uvAnimationTileY);
    }

    protected override void OnEnabled()
    {
        _renderer = SceneObject.GetComponent<Renderer>();
        _beginTime = Engine.Current.Clock.Time;
        _hasStop = false;
    }
}
