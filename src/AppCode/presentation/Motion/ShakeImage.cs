/// <summary>Makes its object wobble at regular intervals.</summary>
public sealed class ShakeImage : Component, IStep
{
    /// <summary>Target angle of each step of a wobble, in degrees. A step's last frame may exceed its target, which is intended.</summary>
    public float[] angleArr = [20, 0, -20, 0, 15, 0, -15, 0, 10, 0, -10, 0];

    /// <summary>Pause between two wobbles, in seconds.</summary>
    public float timeDelta = 3;

    /// <summary>Duration of a step, in seconds.</summary>
    public float shakeTimeDelta = 0.02f;

    public bool isStart;

    private float _elapsedPauseTime;
    private float _elapsedStepTime;
    private int _angleIndex;

    /// <summary>Starts a wobble in the next frame.</summary>
    public void Play()
    {
        _elapsedStepTime = _angleIndex = 0;
        _elapsedPauseTime = timeDelta;
        isStart = true;
    }

    public void Stop()
    {
        isStart = false;
        SetAngle(0);
    }

    public void SetDeltaTime(float time, float delta)
    {
        timeDelta = time;
        shakeTimeDelta = delta;
    }

    void IStep.Step(in FrameTime time)
    {
        if (!isStart)
            return;

        _elapsedPauseTime += time.DeltaTime;
        if (_elapsedPauseTime <= timeDelta)
            return;

        _elapsedStepTime += time.DeltaTime;
        var from = _angleIndex == 0 ? 0 : angleArr[_angleIndex - 1];
        var ratio = _elapsedStepTime / shakeTimeDelta;
        SetAngle(from + ratio * (angleArr[_angleIndex] - from));
        if (ratio <= 1)
            return;

        _elapsedStepTime = 0;
        _angleIndex++;
        if (_angleIndex < angleArr.Length)
            return;

        _angleIndex = 0;
        _elapsedPauseTime = 0;
        SetAngle(0);
    }

    private void SetAngle(float degrees) => Transform.LocalEulerAngles = new Vector3(0, 0, degrees);
}
