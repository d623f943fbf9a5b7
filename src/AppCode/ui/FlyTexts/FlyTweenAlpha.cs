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

    private readonly List<Graphic> textArray = [];
    private readonly List<Outline> outlineArray = [];
    private readonly List<TextGradient> gradientArray = [];

    /// <summary>What counts as full for each graphic.</summary>
    private readonly List<float> orgAlphaArray = [];

    public override void Init()
    {
        textArray.Clear();
        outlineArray.Clear();
        gradientArray.Clear();
        orgAlphaArray.Clear();
        SceneObject.GetAllInChildren(textArray);
        SceneObject.GetAllInChildren(outlineArray);
        SceneObject.GetAllInChildren(gradientArray);
        foreach (var graphic in textArray)
            orgAlphaArray.Add(graphic.Color.a);
    }

    public override void Reset() => SetAlpha(1);

    public override bool OnUpdate(float deltime)
    {
        if (deltime > alphaStartTime)
        {
            var progress = Progress(deltime, alphaStartTime, alphaTweenTime, alphaTimeCurve);
            SetAlpha(alphaBeginValue + progress * (alphaEndValue - alphaBeginValue));
        }

        return deltime <= alphaStartTime + alphaTweenTime;
    }

    public void SetAlpha(float alpha)
    {
        var share = (byte)(alpha * 255);
        foreach (var gradient in gradientArray)
        {
            if (gradient != null)
                (gradient.topColor.a, gradient.bottomColor.a) = (share, share);
        }

        foreach (var outline in outlineArray)
        {
            if (outline != null)
                outline.EffectColor = outline.EffectColor with { a = alpha };
        }

        for (var i = 0; i < textArray.Count; i++)
        {
            if (textArray[i] != null)
                textArray[i].Color = textArray[i].Color with { a = orgAlphaArray[i] * alpha };
        }
    }
}
