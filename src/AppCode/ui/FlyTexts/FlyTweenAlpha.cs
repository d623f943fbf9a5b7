/// <summary>Fades a floating text.</summary>
[LuaVisible]
public sealed class FlyTweenAlpha : FlyTrackTween
{
    public float alphaTweenTime = 0.3f;
    public float alphaStartTime = 0.2f;
    public float alphaBeginValue = 1;
    public float alphaEndValue;

    [LuaVisible(false)]
    public Curve alphaTimeCurve = Curve.Linear;

    private readonly List<Graphic> _graphics = [];
    private readonly List<Outline> _outlines = [];
    private readonly List<TextGradient> _gradients = [];

    /// <summary>Initial alpha of each graphic.</summary>
    private readonly List<float> _originalAlphas = [];

    public override void Init()
    {
        _graphics.Clear();
        _outlines.Clear();
        _gradients.Clear();
        _originalAlphas.Clear();
        SceneObject.GetAllInChildren(_graphics);
        SceneObject.GetAllInChildren(_outlines);
        SceneObject.GetAllInChildren(_gradients);
        foreach (var graphic in _graphics)
            _originalAlphas.Add(graphic.Color.a);
    }

    public override void Reset() => SetAlpha(1);

    public override bool OnUpdate(float deltime)
    {
        if (deltime > alphaStartTime)
        {
            var progress = GetEasedProgress(deltime, alphaStartTime, alphaTweenTime, alphaTimeCurve);
            SetAlpha(alphaBeginValue + progress * (alphaEndValue - alphaBeginValue));
        }

        return deltime <= alphaStartTime + alphaTweenTime;
    }

    public void SetAlpha(float alpha)
    {
        var byteAlpha = (byte)(Math.Clamp(alpha, 0, 1) * 255);
        foreach (var gradient in _gradients)
        {
            if (gradient != null)
                (gradient.topColor.a, gradient.bottomColor.a) = (byteAlpha, byteAlpha);
        }

        foreach (var outline in _outlines)
        {
            if (outline != null)
                outline.EffectColor = outline.EffectColor with { a = alpha };
        }

        for (var i = 0; i < _graphics.Count; i++)
        {
            if (_graphics[i] != null)
                _graphics[i].Color = _graphics[i].Color with { a = _originalAlphas[i] * alpha };
        }
    }
}
