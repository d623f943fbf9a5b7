using System.Globalization;
using GameEngine.Utils;

/// <summary>Animates the number in its text element to a new value. Meanwhile, the font grows and shrinks back.</summary>
[LuaVisible]
public sealed class NumberChangeAnimation : UIComponent, IStep
{
    /// <summary>Duration of the animation, in seconds.</summary>
    public float onceTime = 0.5f;

    /// <summary>Fraction of the duration in which the font grows.</summary>
    public float bigTimePercent = 0.6f;

    /// <summary>Time in which the font grows, in seconds.</summary>
    public float toBigTime;

    /// <summary>Time in which the font shrinks back, in seconds. If both times are 0, its size doesn't change.</summary>
    public float toSmallTime;

    private Text? _text;
    private int _minSize;
    private int _maxSize;

    /// <summary>The number that was shown before the animation. Null until the first number is set.</summary>
    private int? _previousNumber;
    private int _newNumber;
    private bool _isRunning;
    private float _elapsedTime;

    /// <param name="size">Maximum font size.</param>
    public void SetTimeAndBigFont(float time, int size)
    {
        Prepare();
        onceTime = time;
        _maxSize = size;
        toBigTime = bigTimePercent * time;
        toSmallTime = time - toBigTime;
    }

    /// <summary>Shows a number. The first one appears without an animation, because there is no previous number.</summary>
    public void SetNum(int newNum, bool isAnim)
    {
        Prepare();

        // During an animation, even the previous number is a new target.
        if (newNum == _previousNumber && !_isRunning)
            return;

        _newNumber = newNum;
        _isRunning = isAnim && _previousNumber != null && onceTime > 0;
        _elapsedTime = 0;
        if (!_isRunning)
            Finish();
    }

    void IStep.Step(in FrameTime time)
    {
        if (!_isRunning)
            return;

        _elapsedTime += TimeHelper.curDeltaTime;
        if (_elapsedTime >= onceTime)
        {
            Finish();
            return;
        }

        var start = (double)_previousNumber!.Value;
        SetText(start + (_newNumber - start) * (_elapsedTime / onceTime), _minSize + (_maxSize - _minSize) * GetFontGrowth());
    }

    protected override void OnCreated() => Prepare();

    /// <summary>Finds the text element. Called early if a script sets a number before the object is first activated.</summary>
    private void Prepare()
    {
        if (_text != null)
            return;

        _text = GetComponent<Text>();
        _minSize = _maxSize = _text == null ? 0 : _text.FontSize;
    }

    /// <summary>Returns how much the font has grown, from 0 to 1.</summary>
    private float GetFontGrowth()
    {
        if (_elapsedTime < toBigTime)
            return _elapsedTime / toBigTime;

        return toSmallTime > 0 ? 1 - (_elapsedTime - toBigTime) / toSmallTime : 0;
    }

    private void Finish()
    {
        _isRunning = false;
        _previousNumber = _newNumber;
        SetText(_newNumber, _minSize);
    }

    private void SetText(double newNum, float size)
    {
        if (_text == null)
            return;

        _text.Content = ((int)Math.Ceiling(newNum)).ToString(CultureInfo.InvariantCulture);
        _text.FontSize = (int)MathF.Ceiling(size);
    }
}
