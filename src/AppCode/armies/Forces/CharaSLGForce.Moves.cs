namespace GameEngine.CharaSLG;

// The army's straight way to a place.
public abstract partial class CharaSLGForce
{
    /// <summary>So fast that any way ends in the next frame.</summary>
    private const float AtOnce = 1_000_000;

    /// <summary>Behind an army that stands and was this slow, figures catch up at their own pace.</summary>
    private const float Standstill = 0.1f;
    private const float CatchUpSpeed = 1;
    private const float RayStart = 99;
    private const float LowestGround = 0.15f;

    private static readonly int s_groundLayers = Layers.MaskOf("T4M", "Ground");

    private protected Vector3 _position;
    private protected bool _needsUnitMove;

    /// <summary>Whether the figures have their own ways, also while the army stands.</summary>
    private protected bool _unitsRoam;

    private float _moveSpeed = 5;
    private Vector3 _dest;
    private bool _isMoving;
    private EndWayCallBack? _endCallback;
    private object? _endCallParam;
    private string _moveAni = "walk";
    private bool _staysOnGround;

    /// <summary>Units a second. An army without speed goes nowhere, but its figures still have to arrive.</summary>
    private protected float FollowSpeed => _moveSpeed > (_isMoving ? 0 : Standstill) ? _moveSpeed : CatchUpSpeed;

    /// <summary>Called when an army arrives. The army stops after the call, so give its next order a frame later.</summary>
    /// <param name="param">The order's own value, or the place that was reached.</param>
    [LuaVisible]
    public delegate void EndWayCallBack(object? param);

    public bool GetIsMoving() => _isMoving;

    public Vector3 getPos() => _position;

    /// <summary>Units a second.</summary>
    public float getMoveSpeed() => _moveSpeed;

    public void setMoveSpeed(float move_speed) => _moveSpeed = move_speed;

    /// <summary>Takes the speed that brings the army to a place in a time; without time it arrives at once.</summary>
    public void setMoveSpeedByTime(Vector3 dest_pos, float move_time) =>
        _moveSpeed = move_time > 0 ? Vector3.Distance(_position, dest_pos) / move_time : AtOnce;

    /// <summary>The clip with which the figures follow.</summary>
    public void SetMoveAni(string ani) => _moveAni = ani;

    /// <summary>Lifts the army onto the ground from now on.</summary>
    public void SetForceOnGround() => _staysOnGround = true;

    /// <summary>Stands at a place at once.</summary>
    /// <param name="dir">Where it looks; zero for where it looked.</param>
    public void setPos(Vector3 pos, Vector3 dir)
    {
        stopMove();
        _dest = _position = OnGround(pos);
        PlaceMark();
        FaceAtOnce(dir, 0);
        setUnitPos(true, true);
        _needsUnitMove = false;
    }

    /// <summary>Walks to a place and looks there.</summary>
    public void goToPosition(Vector3 dest, EndWayCallBack? callback, object? endCallParam) =>
        goToPositionWithDir(dest, dest, callback, endCallParam);

    /// <summary>Walks to a place and looks to another.</summary>
    public void goToPositionWithDir(Vector3 dest, Vector3 dirto, EndWayCallBack? callback, object? endCallParam)
    {
        goToPositionWithoutDir(dest, callback, endCallParam);
        dirToPos(dirto, true);
    }

    /// <summary>As <see cref="goToPosition"/>.</summary>
    public void goToPositionNoStop(Vector3 dest, EndWayCallBack? callback, object? endCallParam) =>
        goToPosition(dest, callback, endCallParam);

    /// <summary>Walks to a place without turning.</summary>
    public void goToPositionWithoutDir(Vector3 dest, EndWayCallBack? callback, object? endCallParam)
    {
        _dest = OnGround(dest);
        (_endCallback, _endCallParam) = (callback, endCallParam);
        _isMoving = true;
    }

    /// <summary>Ends the way where the army is.</summary>
    public void stopMove()
    {
        _dest = _position;
        _isMoving = false;

        // A script's function that knows its army would keep both for ever.
        (_endCallback, _endCallParam) = (null, null);
        UpdateUnitRotate();
        TakeStopCell();
    }

    /// <summary>The army's own step, each frame.</summary>
    public void MgrUpdate(float elapsedTime)
    {
        if (gameObject == null || !_isMoving)
            return;

        _needsUnitMove = true;
        var way = _dest - _position;
        var direction = way.ToDirection();
        var step = direction * (_moveSpeed * elapsedTime);
        if (direction != Vector3.Zero && step.LengthSquared() < way.LengthSquared())
        {
            _position += step;
        }
        else
        {
            if (direction != Vector3.Zero)
                _position = _dest;
            Arrive();
        }

        PlaceMark();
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
            GameConsole.Exception(exception);
        }

        // The callback may have ended the army.
        if (gameObject != null)
            stopMove();
    }

    private void PlaceMark()
    {
        if (gameObject != null)
            gameObject.Transform.Position = _position;
    }

    private Vector3 OnGround(Vector3 pos)
    {
        if (!_staysOnGround)
            return pos;

        var ray = new Ray(pos with { Y = RayStart }, -Vector3.UnitY);
        var height = Engine.Current.Collisions.CastRay(ray, out var hit, layerMask: s_groundLayers) ? hit.Point.Y : LowestGround;
        return pos with { Y = Math.Max(pos.Y, height) };
    }
}
