/// <summary>Moves its object over the ground in a given time, even while the game is paused.</summary>
[LuaVisible]
public sealed class MoveToWithSpd : Component, ILateStep
{
    public bool moveFlag;

    /// <summary>In units per second along the parent's x and z axes.</summary>
    private Vector2 _moveSpeed;

    private Vector3 _targetPos;
    private float _secondsLeft;

    /// <summary>Moves to a position with height 0, in the parent's local space.</summary>
    public void MoveTo(float x, float z, float seconds)
    {
        _targetPos = new Vector3(x, 0, z);
        if (seconds <= 0)
        {
            Arrive();
            return;
        }

        var from = Transform.LocalPosition;
        moveFlag = true;
        _secondsLeft = seconds;
        _moveSpeed = new Vector2(x - from.X, z - from.Z) / seconds;
    }

    public void Stop()
    {
        moveFlag = false;
        _secondsLeft = 0;
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (!moveFlag || _secondsLeft <= 0)
            return;

        _secondsLeft -= time.UnscaledDeltaTime;
        if (_secondsLeft <= 0)
            Arrive();
        else
            Transform.LocalPosition += new Vector3(_moveSpeed.X, 0, _moveSpeed.Y) * time.UnscaledDeltaTime;
    }

    private void Arrive()
    {
        Stop();
        Transform.LocalPosition = _targetPos;
    }
}
