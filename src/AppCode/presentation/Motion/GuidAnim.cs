/// <summary>Repeatedly moves its object along a line, which shows the player how to drag something.</summary>
public sealed class GuidAnim : Component, IStep
{
    private bool _isDragging;
    private Vector3 _startPos;
    private Vector3 _endPos;

    // In whole UI units.
    private int _distance;
    private int _movedDistance;

    /// <summary>In UI units per frame.</summary>
    private int _speed = 5;

    public void BeginDrag(float startX, float startY, float startZ, float endX, float endY, float endZ, int speed)
    {
        _startPos = new Vector3(startX, startY, startZ);
        _endPos = new Vector3(endX, endY, endZ);
        _speed = speed;
        _distance = (int)Vector3.Distance(_startPos, _endPos);
        _movedDistance = 0;
        _isDragging = true;
    }

    public void Stop() => _isDragging = false;

    void IStep.Step(in FrameTime time)
    {
        if (!_isDragging)
            return;

        if (_movedDistance > _distance)
            _movedDistance = 0;

        // Avoid a division by 0 if the distance is less than one unit.
        var fraction = _distance == 0 ? 0 : (float)_movedDistance / _distance;
        Transform.LocalPosition = Vector3.Lerp(_startPos, _endPos, fraction);
        _movedDistance += _speed;
    }
}
