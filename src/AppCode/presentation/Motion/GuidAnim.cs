/// <summary>Shows again and again how something is dragged.</summary>
public sealed class GuidAnim : Component, IStep
{
    private bool _beginDrag;
    private Vector3 _startPos;
    private Vector3 _endPos;

    /// <summary>The way's length, and how much of it is done. Both are whole units.</summary>
    private int _dragTime;
    private int _timer;

    /// <summary>Units a frame.</summary>
    private int _speed = 5;

    public void BeginDrag(float startX, float startY, float startZ, float endX, float endY, float endZ, int speed)
    {
        _startPos = new Vector3(startX, startY, startZ);
        _endPos = new Vector3(endX, endY, endZ);
        _speed = speed;
        _dragTime = (int)Vector3.Distance(_startPos, _endPos);
        _timer = 0;
        _beginDrag = true;
    }

    public void Stop() => _beginDrag = false;

    void IStep.Step(in FrameTime time)
    {
        if (!_beginDrag)
            return;

        if (_timer > _dragTime)
            _timer = 0;

        // A way shorter than one unit has no steps.
        var share = _dragTime == 0 ? 0 : (float)_timer / _dragTime;
        Transform.LocalPosition = Vector3.Lerp(_startPos, _endPos, share);
        _timer += _speed;
    }
}
