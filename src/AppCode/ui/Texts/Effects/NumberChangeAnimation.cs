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

    private Text? _text;
    private int _minSize;
    private int _maxSize;

    /// <summary>The number shown; none at first.</summary>
    private int? _lastNumber;
    private int _newNumber;
    private bool _isRunning;
    private float _elapsed;

    /// <param name="size">The largest letters.</param>
    public void SetTimeAndBigFont(float time, int size)
    {
        Prepare();
        onceTime = time;
        _maxSize = size;
        toBigTime = bigTimePercent * time;
        toSmallTime = time - toBigTime;
    }

    /// <summary>The first number stands there at once: there is none to begin from.</summary>
    public void SetNum(int newNum, bool isAnim)
    {
        Prepare();

        // While it runs to another number, the one before is news.
        if (newNum == _lastNumber && !_isRunning)
            return;

        _newNumber = newNum;
        _isRunning = isAnim && _lastNumber != null && onceTime > 0;
        _elapsed = 0;
        if (!_isRunning)
            Finish();
    }

    void IStep.Step(in FrameTime time)
    {
        if (!_isRunning)
            return;

        _elapsed += TimeHelper.curDeltaTime;
        if (_elapsed >= onceTime)
        {
            Finish();
            return;
        }

        var start = (double)_lastNumber!.Value;
        SetText(start + (_newNumber - start) * (_elapsed / onceTime), _minSize + (_maxSize - _minSize) * Swelling());
    }

    protected override void OnCreated() => Prepare();

    /// <summary>Scripts may set a number before the element is first shown.</summary>
    private void Prepare()
    {
        if (_text != null)
            return;

        _text = GetComponent<Text>();
        _minSize = _maxSize = _text == null ? 0 : _text.FontSize;
    }

    /// <summary>How far the letters have grown, from 0 to 1.</summary>
    private float Swelling()
    {
        if (_elapsed < toBigTime)
            return _elapsed / toBigTime;

        return toSmallTime > 0 ? 1 - (_elapsed - toBigTime) / toSmallTime : 0;
    }

    private void Finish()
    {
        _isRunning = false;
        _lastNumber = _newNumber;
        SetText(_newNumber, _minSize);
    }

    private void SetText(double newNum, float size)
    {
        if (_text == null)
            return;

        _text.Content = Math.Ceiling(newNum).ToString(CultureInfo.InvariantCulture);
        _text.FontSize = (int)MathF.Ceiling(size);
    }
}
