namespace GameEngine.CharaSLG;

// Moves the army in a straight line.
public abstract partial class CharaSLGForce
{
    /// <summary>Fast enough to reach any position in the next frame.</summary>
    private const float InstantMoveSpeed = 1_000_000;

    /// <summary>If an army isn't moving and its speed is at most this, its units follow with <see cref="CatchUpSpeed"/>.</summary>
    private const float MaxStandstillSpeed = 0.1f;

    private const float CatchUpSpeed = 1;
    private const float RayStartHeight = 99;
    private const float FallbackGroundHeight = 0.15f;

    private static readonly int s_groundLayers = Layers.MaskOf("T4M", "Ground");

    private protected Vector3 _position;

    /// <summary>Whether some units may still have to walk to their slots.</summary>
    private protected bool _needsUnitMove;

    /// <summary>Whether units move on their own, even while the army stands still.</summary>
    private protected bool _unitsRoam;

    private float _moveSpeed = 5;
    private Vector3 _stepRemainder;
    private Vector3 _dest;
    private bool _isMoving;
    private EndWayCallBack? _endCallback;
    private object? _endCallParam;
    private string _moveAni = "walk";
    private bool _staysOnGround;

    /// <summary>The units' speed in world units per second. Never 0, so they can always reach their slots.</summary>
    private protected float FollowSpeed => _moveSpeed > (_isMoving ? 0 : MaxStandstillSpeed) ? _moveSpeed : CatchUpSpeed;

    public bool GetIsMoving() => _isMoving;

    public Vector3 getPos() => _position;

    /// <summary>The speed in world units per second.</summary>
    public float getMoveSpeed() => _moveSpeed;

    public void setMoveSpeed(float move_speed) => _moveSpeed = move_speed;

    /// <summary>Sets the speed so that the army reaches a position in a given number of seconds. At 0 it arrives immediately.</summary>
    public void setMoveSpeedByTime(Vector3 dest_pos, float move_time) =>
        _moveSpeed = move_time > 0 ? Vector3.Distance(_position, dest_pos) / move_time : InstantMoveSpeed;

    /// <summary>Sets the clip that units play while they walk.</summary>
    public void SetMoveAni(string ani) => _moveAni = ani;

    /// <summary>From now on, keeps the army from being placed below the ground.</summary>
    public void SetForceOnGround() => _staysOnGround = true;

    /// <summary>Moves the army to a position immediately.</summary>
    /// <param name="dir">The direction to face; zero to keep the current one.</param>
    public void setPos(Vector3 pos, Vector3 dir)
    {
        stopMove();
        _dest = _position = ClampToGround(pos);
        MoveRootObject();
        TryFaceImmediately(dir, 0);
        setUnitPos(true, true);
        _needsUnitMove = false;
    }

    /// <summary>Walks to a position and turns toward it.</summary>
    public void goToPosition(Vector3 dest, EndWayCallBack? callback, object? endCallParam) =>
        goToPositionWithDir(dest, dest, callback, endCallParam);

    /// <summary>Walks to a position and turns toward another one.</summary>
    public void goToPositionWithDir(Vector3 dest, Vector3 dirto, EndWayCallBack? callback, object? endCallParam)
    {
        goToPositionWithoutDir(dest, callback, endCallParam);
        dirToPos(dirto, true);
    }

    /// <summary>Same as <see cref="goToPosition"/>.</summary>
    public void goToPositionNoStop(Vector3 dest, EndWayCallBack? callback, object? endCallParam) =>
        goToPosition(dest, callback, endCallParam);

    /// <summary>Walks to a position without turning.</summary>
    public void goToPositionWithoutDir(Vector3 dest, EndWayCallBack? callback, object? endCallParam)
    {
        _dest = ClampToGround(dest);
        (_endCallback, _endCallParam) = (callback, endCallParam);
        _isMoving = true;
    }

    public void stopMove()
    {
        _dest = _position;
        _isMoving = false;

        // Release the callback. If it is a script function that references the army, both would stay in memory.
        (_endCallback, _endCallParam) = (null, null);
        UpdateUnitRotate();
        ReserveStopSquare();
    }

    /// <summary>Moves the army. Called once per frame.</summary>
    public void MgrUpdate(float elapsedTime)
    {
        if (gameObject == null || !_isMoving)
            return;

        _needsUnitMove = true;
        var remaining = _dest - _position;
        var direction = remaining.ToDirection();
        var step = direction * (_moveSpeed * elapsedTime);
        if (direction != Vector3.Zero && step.LengthSquared() < remaining.LengthSquared())
        {
            _position = _position.Advance(step, ref _stepRemainder);
        }
        else
        {
            if (direction != Vector3.Zero)
                _position = _dest;
            Arrive();
        }

        MoveRootObject();
    }

    private protected string GetMoveAni() => _moveAni;

    private void Arrive()
    {
        try
        {
            _endCallback?.Invoke(_endCallParam ?? _position);
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }

        // The callback may have disposed the army.
        if (gameObject != null)
            stopMove();
    }

    private void MoveRootObject()
    {
        if (gameObject != null)
            gameObject.Transform.Position = _position;
    }

    private Vector3 ClampToGround(Vector3 pos)
    {
        if (!_staysOnGround)
            return pos;

        var ray = new Ray(pos with { Y = RayStartHeight }, -Vector3.UnitY);
        var height = Engine.Current.Collisions.Raycast(ray, out var hit, layerMask: s_groundLayers) ? hit.Point.Y : FallbackGroundHeight;
        return pos with { Y = Math.Max(pos.Y, height) };
    }

    /// <summary>Called when an army arrives. The army stops after the call, so give its next order a frame later.</summary>
    /// <param name="param">The value that was passed with the order, or the army's position if that was null.</param>
    [LuaVisible]
    public delegate void EndWayCallBack(object? param);
}
