namespace GameEngine.CharaSLG;

/// <summary>Moves a boss in straight lines and turns it.</summary>
internal sealed class SLGBossLogicCtrl(SLGBossRenderObj boss)
{
    private const float DefaultMoveSpeed = 5;
    private const float CapsuleRadius = 0.5f;
    private const float CapsuleHeight = 1.8f;
    private const float AnimationBlendTime = 0.1f;
    private const float NotRotating = -1;
    private const float ArrivalDistance = 0.001f;

    private readonly SLGBossBaseCtrl _boundsCtrl = new(boss.SceneObject, CapsuleRadius, CapsuleHeight, 0);
    private float _moveSpeed = DefaultMoveSpeed;
    private Vector3 _stepRemainder;
    private Vector3 _dest;
    private bool _isWalking;
    private CharaSLGForce.EndWayCallBack? _endCallback;
    private object? _endCallParam;

    private Quaternion _startRotation;
    private Quaternion _targetRotation;

    /// <summary>The progress of the current rotation from 0 to 1; -1 if there is none.</summary>
    private float _rotationProgress = NotRotating;

    /// <summary>A rotation takes 1 / <c>_rotationSpeed</c> seconds, whatever its angle.</summary>
    private float _rotationSpeed = 6;

    private bool _ignoresY = true;

    public bool isMoveing() => _isWalking;

    /// <param name="speed">World units per second.</param>
    public void updateMoveSpeed(float speed) => _moveSpeed = Math.Max(speed, 0);

    public void changeCharBound(float width, float height) => _boundsCtrl.changeCharaCtrlSize(width, height, 0);

    /// <summary>Sets whether to ignore differences in height when the boss turns and when checking whether it has arrived.</summary>
    public void SetIgnoreY(bool ignore_y) => _ignoresY = ignore_y;

    /// <param name="endCallback">
    /// Called on arrival with <paramref name="endCallParam"/>, or with the boss's position if that is null.
    /// </param>
    public void goToPosition(Vector3 dest, CharaSLGForce.EndWayCallBack? endCallback, object? endCallParam)
    {
        (_dest, _isWalking, _endCallback, _endCallParam) = (dest, true, endCallback, endCallParam);
        boss.setMoveAnimation(MOVE_TYPE.RUN, AnimationBlendTime);
    }

    /// <summary>Stops the boss where it is, without calling the callback.</summary>
    public void stopMove()
    {
        if (boss.isDispose)
            return;

        (_dest, _isWalking, _endCallback, _endCallParam) = (boss.GetPos(), false, null, null);
        boss.setMoveAnimation(MOVE_TYPE.STAND, AnimationBlendTime);
    }

    /// <param name="speed">The rotation takes 1 / <paramref name="speed"/> seconds; 0 to turn immediately.</param>
    public void setRotation(Quaternion targetRotation, float speed)
    {
        _startRotation = boss.GetRotation();
        BeginRotation(targetRotation, speed);
    }

    /// <summary>Turns toward a point.</summary>
    public void setDesRotation(Vector3 targetPoint, float speed)
    {
        var offset = targetPoint - boss.Transform.Position;
        if (_ignoresY)
            offset.Y = 0;
        _startRotation = boss.GetRotation();
        if (offset.Length() > ArrivalDistance)
            BeginRotation(Quaternion.LookRotation(offset, _ignoresY ? Vector3.UnitY : -Vector3.UnitZ), speed);
    }

    public void update(float elapsedTime)
    {
        if (_isWalking && elapsedTime > 0)
            Walk(elapsedTime);
        if (_rotationProgress != NotRotating)
            AdvanceRotation();
    }

    private void Walk(float elapsedTime)
    {
        var offset = _dest - boss.GetPos();
        var step = offset.ToDirection() * (_moveSpeed * elapsedTime);
        var hasArrived = (_ignoresY ? offset with { Y = 0 } : offset).Length() < ArrivalDistance;
        if (!hasArrived && step.LengthSquared() < offset.LengthSquared())
        {
            boss.SetPos(boss.GetPos().Advance(step, ref _stepRemainder));
            return;
        }

        if (!hasArrived)
            boss.SetPos(_dest);
        _endCallback?.Invoke(_endCallParam ?? boss.GetPos());
        stopMove();
    }

    private void BeginRotation(Quaternion targetRotation, float speed)
    {
        (_targetRotation, _rotationSpeed, _rotationProgress) = (targetRotation, speed, 0);
        if (speed == 0)
            EndRotation();
    }

    private void AdvanceRotation()
    {
        _rotationProgress += _rotationSpeed * Engine.Current.Clock.DeltaTime;
        if (_rotationProgress >= 1 || _startRotation == _targetRotation)
            EndRotation();
        else
            boss.SetRotation(Quaternion.Lerp(_startRotation, _targetRotation, _rotationProgress));
    }

    private void EndRotation()
    {
        boss.SetRotation(_targetRotation);
        _rotationProgress = NotRotating;
    }
}

/// <summary>Manages the capsule that represents a boss's size.</summary>
internal sealed class SLGBossBaseCtrl
{
    private const float MaxStepHeight = 0.1f;
    private const float MaxSlopeAngle = 45;

    private readonly CharacterCapsule _capsule;

    public SLGBossBaseCtrl(SceneObject boss, float radius, float height, float centerAdd)
    {
        var existing = boss.GetComponent<CharacterCapsule>();
        _capsule = existing != null ? existing : boss.AddComponent<CharacterCapsule>();
        (_capsule.StepOffset, _capsule.SlopeLimit) = (MaxStepHeight, MaxSlopeAngle);
        changeCharaCtrlSize(radius, height, centerAdd);
    }

    /// <param name="centerAdd">The height of the capsule's lower end above the ground.</param>
    public void changeCharaCtrlSize(float radius, float height, float centerAdd)
    {
        _capsule.Center = new Vector3(0, Math.Max(height / 2, radius) + centerAdd, 0);
        (_capsule.Radius, _capsule.Height) = (radius, height);
    }
}
