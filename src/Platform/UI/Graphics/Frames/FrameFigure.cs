namespace Platform;

/// <summary>A flat figure on a screen that plays named animations. What its second track shows lies over the first.</summary>
public sealed class FrameFigure : Graphic, IStep
{
    private readonly FrameTrack[] _tracks = [new(), new()];

    /// <summary>Whether the first track plays something else than the start animation.</summary>
    private bool _hasLeftStart;

    [Saved]
    public FrameAnimations? Animations
    {
        get;
        set
        {
            if (!TrySet(ref field, value))
                return;

            MarkMaterialDirty();
            Restart();
        }
    }

    /// <summary>What the first track plays from the start.</summary>
    [Saved]
    public string StartAnimation { get; set; } = "";

    [Saved]
    public bool StartLoops { get; set; } = true;

    public override Texture? MainTexture => Animations == null ? base.MainTexture : Animations.Texture;

    /// <summary>Plays an animation from its first picture; an unknown one empties the track.</summary>
    /// <param name="track">0, or 1 for what lies over it.</param>
    public void Play(int track, string name, bool loops)
    {
        Rect[]? frames = null;
        if (Animations != null && name.Length > 0 && !Animations.Animations.TryGetValue(name, out frames))
            GameConsole.Warn($"Figure {Name} has no animation {name}.");

        _hasLeftStart |= track == 0;
        _tracks[track].Play(frames ?? [], loops);
        MarkVerticesDirty();
    }

    /// <summary>Begins anew with the start animation alone.</summary>
    public void Restart()
    {
        Play(0, StartAnimation, StartLoops);
        Play(1, "", false);
        _hasLeftStart = false;
    }

    protected internal override void OnStart()
    {
        // The start animation may have been named after the pictures came. What a script plays already goes on.
        if (!_hasLeftStart)
            Play(0, StartAnimation, StartLoops);
    }

    void IStep.Step(in FrameTime time)
    {
        if (Animations == null)
            return;

        var hasChanged = false;
        foreach (var track in _tracks)
            hasChanged |= track.Advance(time.Delta, Animations.Rate);
        if (hasChanged)
            MarkVerticesDirty();
    }

    protected override void FillMesh(VertexHelper vh)
    {
        if (Animations == null)
            return;

        var size = new Vector2(Animations.Texture.Width, Animations.Texture.Height);
        foreach (var track in _tracks)
        {
            if (track.GetFrame(Animations.Rate) is not { } frame)
                continue;

            var corner = -Animations.Pivot * frame.Size;
            var (low, high) = (frame.Position / size, (frame.Position + frame.Size) / size);
            vh.AddRect(corner, corner + frame.Size, new Vector4(low, high.X, high.Y), Color);
        }
    }
}
