/// <summary>Shows again and again how something is dragged.</summary>
public sealed class GuidAnim : Component, IStep
{
    private bool _isDragging;
    private Vector3 _startPos;
    private Vector3 _endPos;

    /// <summary>Whole units, as the next one.</summary>
    private int _wayLength;
    private int _wayDone;

    /// <summary>Units a frame.</summary>
    private int _speed = 5;

    public void BeginDrag(float startX, float startY, float startZ, float endX, float endY, float endZ, int speed)
    {
        _startPos = new Vector3(startX, startY, startZ);
        _endPos = new Vector3(endX, endY, endZ);
        _speed = speed;
        _wayLength = (int)Vector3.Distance(_startPos, _endPos);
        _wayDone = 0;
        _isDragging = true;
    }

    public void Stop() => _isDragging = false;

    void IStep.Step(in FrameTime time)
    {
        if (!_isDragging)
            return;

        if (_wayDone > _wayLength)
            _wayDone = 0;

        // A way shorter than one unit has no steps.
        var share = _wayLength == 0 ? 0 : (float)_wayDone / _wayLength;
        Transform.LocalPosition = Vector3.Lerp(_startPos, _endPos, share);
        _wayDone += _speed;
    }
}
