namespace Platform;

/// <summary>
/// The components that receive one kind of step, in the order in which they started. Enabling one again moves it to the end.
/// </summary>
internal sealed class StepList<T>(StepKind kind) where T : class
{
    private T?[] _steps = new T?[64];
    private int _count;
    private int _removedCount;
    private bool _isRunning;

    public void Add(Component component)
    {
        if (component is not T step || component.StepSlots[(int)kind] != 0)
            return;

        if (_count == _steps.Length)
            Array.Resize(ref _steps, _count * 2);
        _steps[_count++] = step;
        component.StepSlots[(int)kind] = _count;
    }

    public void Remove(Component component)
    {
        ref var slot = ref component.StepSlots[(int)kind];
        if (slot == 0)
            return;

        _steps[slot - 1] = null;
        slot = 0;
        _removedCount++;
    }

    /// <summary>
    /// Calls all steps. An exception is logged and ends only the step that threw it. Components added meanwhile run next time.
    /// </summary>
    public void Run(StepAction runStep, in FrameTime time)
    {
        // A step may run another frame, which would call the other steps twice.
        if (_isRunning)
            return;

        if (_removedCount > 0)
            Compact();

        _isRunning = true;
        var end = _count;
        var next = 0;
        while (next < end)
        {
            try
            {
                while (next < end)
                {
                    var step = _steps[next++];
                    if (step != null)
                        runStep(step, time);
                }
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }
        }

        _isRunning = false;
    }

    private void Compact()
    {
        var keptCount = 0;
        for (var i = 0; i < _count; i++)
        {
            var step = _steps[i];
            if (step == null)
                continue;

            _steps[keptCount++] = step;
            ((Component)(object)step).StepSlots[(int)kind] = keptCount;
        }

        Array.Clear(_steps, keptCount, _count - keptCount);
        _count = keptCount;
        _removedCount = 0;
    }

    public delegate void StepAction(T step, in FrameTime time);
}
