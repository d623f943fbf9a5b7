namespace GameEngine.CharaSLG;

/// <summary>The army's straight way to a place.</summary>
public abstract partial class CharaSLGForce
{
    /// <summary>So fast that any way ends in the next frame.</summary>
    private const float AtOnce = 1_000_000;
    private const float RayStart = 99;
    private const float LowestGround = 0.15f;

    private static readonly int groundLayerMask = Layers.MaskOf("T4M", "Ground");

    private protected float _force_move_speed = 5;
    private protected Vector3 _force_cur_pos;
    private protected bool _calc_unit_move;

    /// <summary>Whether the figures have their own ways, also while the army stands.</summary>
    private protected bool _update_unit;

    private Vector3 _force_dest_pos;
    private bool _is_moving;
    private EndWayCallBack? _endCallback;
    private object? _endCallParam;
    private string _move_ani = "walk";
    private bool _force_on_ground;

    /// <param name="param">The order's own value, or the place that was reached.</param>
    [LuaVisible]
    public delegate void EndWayCallBack(object? param);

    public bool GetIsMoving() => _is_moving;

    public Vector3 getPos() => _force_cur_pos;

    /// <summary>Units a second.</summary>
    public float getMoveSpeed() => _force_move_speed;

    public void setMoveSpeed(float move_speed) => _force_move_speed = move_speed;

    /// <summary>Takes the speed that brings the army to a place in a time; without time it arrives at once.</summary>
    public void setMoveSpeedByTime(Vector3 dest_pos, float move_time) =>
        _force_move_speed = move_time > 0 ? Vector3.Distance(_force_cur_pos, dest_pos) / move_time : AtOnce;

    /// <summary>The clip with which the figures follow.</summary>
    public void SetMoveAni(string ani) => _move_ani = ani;

    /// <summary>Lifts the army onto the ground from now on.</summary>
    public void SetForceOnGround() => _force_on_ground = true;

    /// <summary>Stands at a place at once.</summary>
    /// <param name="dir">Where it looks; zero for where it looked.</param>
    public void setPos(Vector3 pos, Vector3 dir)
    {
        stopMove();
        _force_dest_pos = _force_cur_pos = OnGround(pos);
        PlaceMark();
        FaceAtOnce(dir, 0);
        setUnitPos(true, true);
        _calc_unit_move = false;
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
        _force_dest_pos = OnGround(dest);
        (_endCallback, _endCallParam) = (callback, endCallParam);
        _is_moving = true;
    }

    /// <summary>Ends the way where the army is.</summary>
    public void stopMove()
    {
        _force_dest_pos = _force_cur_pos;
        _is_moving = false;

        // A script's function that knows its army would keep both for ever.
        (_endCallback, _endCallParam) = (null, null);
        UpdateUnitRotate();
        TakeStopCell();
    }

    /// <summary>The army's own step, each frame.</summary>
    public void MgrUpdate(float elapsedTime)
    {
        if (gameObject == null || !_is_moving)
            return;

        _calc_unit_move = true;
        var way = _force_dest_pos - _force_cur_pos;
        var direction = way.ToDirection();
        var step = direction * (_force_move_speed * elapsedTime);
        if (direction != Vector3.Zero && step.LengthSquared() < way.LengthSquared())
        {
            _force_cur_pos += step;
        }
        else
        {
            if (direction != Vector3.Zero)
                _force_cur_pos = _force_dest_pos;
            Arrive();
        }

        PlaceMark();
    }

    private protected string GetMoveAni() => _move_ani;

    private void Arrive()
    {
        try
        {
            _endCallback?.Invoke(_endCallParam ?? _force_cur_pos);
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
            gameObject.Transform.Position = _force_cur_pos;
    }

    private Vector3 OnGround(Vector3 pos)
    {
        if (!_force_on_ground)
            return pos;

        var ray = new Ray(pos with { Y = RayStart }, -Vector3.UnitY);
        var height = Engine.Current.Collisions.CastRay(ray, out var hit, layerMask: groundLayerMask) ? hit.Point.Y : LowestGround;
        return pos with { Y = Math.Max(pos.Y, height) };
    }
}
