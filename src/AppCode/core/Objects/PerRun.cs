namespace GameEngine;

/// <summary>All that ends with the running game.</summary>
internal abstract class PerRun
{
    private static readonly List<PerRun> s_living = [];

    static PerRun() => Engine.Ended += static () => EndAll(isRestart: false);

    /// <summary>Whether it ends with the engine only.</summary>
    public bool SurvivesRestart { get; init; }

    public static void EndAll(bool isRestart)
    {
        // An end may make others anew.
        while (s_living.FindLast(one => !isRestart || !one.SurvivesRestart) is { } newest)
            newest.End();
    }

    /// <summary>Does nothing when there is none.</summary>
    public void End()
    {
        if (s_living.Remove(this))
            Finish();
    }

    private protected abstract void Finish();

    private protected void Join() => s_living.Add(this);
}
