/// <summary>Moves its object over the ground in a given time, also while the game stands still.</summary>
[LuaVisible]
public sealed class MoveToWithSpd : Component, ILateStep
{
    public bool moveFlag;

    /// <summary>Units a second along x and z.</summary>
    private Vector2 _moveSpeed;
    private Vector3 _targetPos;
    private float _secondsLeft;

    /// <summary>Goes to a place of height 0 below its parent.</summary>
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

        _secondsLeft -= time.UnscaledDelta;
        if (_secondsLeft <= 0)
            Arrive();
        else
            Transform.LocalPosition += new Vector3(_moveSpeed.X, 0, _moveSpeed.Y) * time.UnscaledDelta;
    }

    private void Arrive()
    {
        Stop();
        Transform.LocalPosition = _targetPos;
    }
}
