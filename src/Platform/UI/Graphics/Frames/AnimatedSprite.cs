namespace Platform;

/// <summary>A UI element that plays sprite animations on two tracks. The second track is drawn over the first.</summary>
public sealed class AnimatedSprite : Graphic, IStep
{
    private readonly SpriteAnimationTrack[] _tracks = [new(), new()];

    private bool _isStartAnimationOverridden;

    [Saved]
    public SpriteAnimations? Animations
    {
        get;
        set
        {
            if (!TrySetField(ref field, value))
                return;

            MarkMaterialDirty();
            Restart();
        }
    }

    /// <summary>The animation that the first track plays initially.</summary>
    [Saved]
    public string StartAnimation { get; set; } = "";

    [Saved]
    public bool StartLoops { get; set; } = true;

    public override Texture? MainTexture => Animations == null ? base.MainTexture : Animations.Texture;

    /// <summary>Plays an animation from its first frame. An unknown name clears the track.</summary>
    /// <param name="trackIndex">0, or 1 for the track that is drawn on top.</param>
    public void Play(int trackIndex, string animationName, bool loop)
    {
        Rect[]? frames = null;
        if (Animations != null && animationName.Length > 0 && !Animations.FramesByName.TryGetValue(animationName, out frames))
            GameConsole.Warn($"Figure {Name} has no animation {animationName}.");

        _isStartAnimationOverridden |= trackIndex == 0;
        _tracks[trackIndex].Play(frames ?? [], loop);
        MarkVerticesDirty();
    }

    /// <summary>Clears both tracks and plays the start animation.</summary>
    public void Restart()
    {
        Play(0, StartAnimation, StartLoops);
        Play(1, "", false);
        _isStartAnimationOverridden = false;
    }

    protected internal override void OnStart()
    {
        // The start animation may have been set after the frames. If a script already plays another animation, that one continues.
        if (!_isStartAnimationOverridden)
            Play(0, StartAnimation, StartLoops);
    }

    void IStep.Step(in FrameTime time)
    {
        if (Animations == null)
            return;

        var hasChanged = false;
        foreach (var track in _tracks)
            hasChanged |= track.Advance(time.DeltaTime, Animations.FrameRate);
        if (hasChanged)
            MarkVerticesDirty();
    }

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        if (Animations == null)
            return;

        var size = new Vector2(Animations.Texture.Width, Animations.Texture.Height);
        foreach (var track in _tracks)
        {
            if (track.GetFrame(Animations.FrameRate) is not { } frame)
                continue;

            var corner = -Animations.Pivot * frame.Size;
            var (low, high) = (frame.Position / size, (frame.Position + frame.Size) / size);
            mesh.AddRect(corner, corner + frame.Size, new Vector4(low, high.X, high.Y), Color);
        }
    }
}
