using System.Globalization;
using GameEngine.Utils;

/// <summary>Lets the number in its text element run to a new one, while the letters swell and shrink back.</summary>
[LuaVisible]
public sealed class NumberChangeAnimation : UIComponent, IStep
{
    /// <summary>Seconds that a change takes.</summary>
    public float onceTime = 0.5f;

    /// <summary>The share of it in which the letters grow.</summary>
    public float bigTimePercent = 0.6f;

    /// <summary>Seconds in which the letters grow; 0 keeps their size.</summary>
    public float toBigTime;

    /// <summary>Seconds in which they shrink back.</summary>
    public float toSmallTime;

    private Text? numTxt;
    private int minSize;
    private int maxSize;

    /// <summary>The number shown; none at first.</summary>
    private int? lastNum;
    private int newNum;
    private bool isAnim;
    private float animTime;

    /// <param name="size">The largest letters.</param>
    public void SetTimeAndBigFont(float time, int size)
    {
        Prepare();
        onceTime = time;
        maxSize = size;
        toBigTime = bigTimePercent * time;
        toSmallTime = time - toBigTime;
    }

    /// <summary>The first number stands there at once: there is none to begin from.</summary>
    public void SetNum(int newNum, bool isAnim)
    {
        Prepare();

        // While it runs to another number, the one before is news.
        if (newNum == lastNum && !this.isAnim)
            return;

        this.newNum = newNum;
        this.isAnim = isAnim && lastNum != null && onceTime > 0;
        animTime = 0;
        if (!this.isAnim)
            Finish();
    }

    void IStep.Step(in FrameTime time)
    {
        if (!isAnim)
            return;

        animTime += TimeHelper.curDeltaTime;
        if (animTime >= onceTime)
        {
            Finish();
            return;
        }

        var start = (double)lastNum!.Value;
        SetText(start + (newNum - start) * (animTime / onceTime), minSize + (maxSize - minSize) * Swelling());
    }

    protected override void OnCreated() => Prepare();

    /// <summary>Scripts may set a number before the element is first shown.</summary>
    private void Prepare()
    {
        if (numTxt != null)
            return;

        numTxt = GetComponent<Text>();
        minSize = maxSize = numTxt == null ? 0 : numTxt.FontSize;
    }

    /// <summary>How far the letters have grown, from 0 to 1.</summary>
    private float Swelling()
    {
        if (animTime < toBigTime)
            return animTime / toBigTime;

        return toSmallTime > 0 ? 1 - (animTime - toBigTime) / toSmallTime : 0;
    }

    private void Finish()
    {
        isAnim = false;
        lastNum = newNum;
        SetText(newNum, minSize);
    }

    private void SetText(double newNum, float size)
    {
        if (numTxt == null)
            return;

        numTxt.Content = Math.Ceiling(newNum).ToString(CultureInfo.InvariantCulture);
        numTxt.FontSize = (int)MathF.Ceiling(size);
    }
}
