namespace GameEngine.CharaSLG;

// Moves the unit in straight lines and turns it.
public abstract partial class SLGUnitBase
{
    private const float ArrivalDistance = 0.001f;
    private const float NotRotating = -1;

    private float _moveSpeed;
    private Vector3 _stepRemainder;
    private string _moveAni = "walk";
    private bool _ignoresY = true;
    private bool _isWalking;
    private Vector3 _dest;
    private EndWayCallBack? _endCallback;
    private object? _endCallParam;
    private bool _playsStandClipAtEnd = true;
    private Quaternion _startRotation;
    private Quaternion _targetRotation;

    /// <summary>The progress of the current rotation from 0 to 1; -1 if there is none.</summary>
    private float _rotationProgress = NotRotating;

    /// <summary>A rotation takes 1 / <c>_rotationSpeed</c> seconds, whatever its angle.</summary>
    private float _rotationSpeed = 6;

    public bool IsMove() => _isWalking;

    /// <param name="speed">World units per second.</param>
    public void SetMoveSpeed(float speed) => _moveSpeed = Math.Max(speed, 0);

    public void SetMoveAni(string ani) => _moveAni = ani;

    /// <summary>Sets whether to ignore differences in height when the unit turns and when checking whether it has arrived.</summary>
    public void SetIgnoreY(bool ignore_y) => _ignoresY = ignore_y;

    /// <summary>Walks to a position in a straight line, without turning toward it.</summary>
    /// <param name="stop_play_stand">Whether the unit plays the "stand" clip when it stops.</param>
    public void GotoPosition(Vector3 dest, bool stop_play_stand, EndWayCallBack? callback, object? endCallParam)
    {
        (_dest, _endCallback, _endCallParam) = (dest, callback, endCallParam);
        _isWalking = true;
        _playsStandClipAtEnd = stop_play_stand;
        PlayAni(_moveAni, 1, StandClip, 1, null);
    }

    public void StopMove()
    {
        if (_is_dispose)
            return;

        _isWalking = false;
        _dest = localPosition;
        if (_playsStandClipAtEnd)
            PlayAni(StandClip, 1, StandClip, 1, null);
        (_endCallback, _endCallParam) = (null, null);
    }

    /// <param name="speed">The rotation takes 1 / <paramref name="speed"/> seconds; 0 to turn immediately.</param>
    public void SetDesRotation(Quaternion target_rot, float speed)
    {
        (_startRotation, _targetRotation) = (localRotation, target_rot);
        _rotationProgress = 0;
        ApplyRotationSpeed(speed);
    }

    /// <summary>Turns toward a position.</summary>
    public void SetDesRotation(Vector3 target, float speed)
    {
        _startRotation = _targetRotation = localRotation;
        var direction = target - localPosition;
        if (_ignoresY)
            direction.Y = 0;
        if (direction.Length() > ArrivalDistance)
        {
            _targetRotation = Quaternion.LookRotation(direction, _ignoresY ? Vector3.UnitY : -Vector3.UnitZ);
            _rotationProgress = 0;
        }

        ApplyRotationSpeed(speed);
    }

    /// <summary>Returns the position to which a blow throws the unit back.</summary>
    /// <param name="angle">The sideways angle in degrees.</param>
    public Vector3 GetBackPos(float dist, int angle) =>
        localPosition + Vector3.Transform(Vector3.UnitZ, Quaternion.AroundY(angle + 180) * localRotation) * dist;

    protected void updateMove(float elapsedTime)
    {
        if (!_isWalking || elapsedTime <= 0)
            return;

        var position = localPosition;
        var offset = _dest - position;
        var flat = _ignoresY ? offset with { Y = 0 } : offset;
        var direction = offset.ToDirection();
        if (direction == Vector3.Zero || flat.Length() < ArrivalDistance)
        {
            Arrive();
            return;
        }

        var step = direction * (_moveSpeed * elapsedTime);
        if (step.LengthSquared() < offset.LengthSquared())
        {
            localPosition = position.Advance(step, ref _stepRemainder);
            return;
        }

        localPosition = _dest;
        Arrive();
    }

    protected void updateRot(float elapsedTime)
    {
        if (_rotationProgress == NotRotating)
            return;

        _rotationProgress += _rotationSpeed * elapsedTime;
        if (_rotationProgress >= 1 || _startRotation == _targetRotation)
        {
            localRotation = _targetRotation;
            _rotationProgress = NotRotating;
            return;
        }

        localRotation = Quaternion.Lerp(_startRotation, _targetRotation, _rotationProgress);
    }

    private void ApplyRotationSpeed(float speed)
    {
        if (speed == 0)
        {
            localRotation = _targetRotation;
            _rotationProgress = NotRotating;
        }

        _rotationSpeed = speed;
    }

    private void Arrive()
    {
        _endCallback?.Invoke(_endCallParam ?? localPosition);
        StopMove();
    }

    /// <param name="param">The value that was passed with the order, or the unit's position if that was null.</param>
    public delegate void EndWayCallBack(object? param);
}
