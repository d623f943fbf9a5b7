using System.Collections;

namespace LuaInterface;

/// <summary>Lets the scripts' threads wait for frames and seconds.</summary>
internal static class LuaThreads
{
    /// <summary>The waits go on for as long as the component can carry tasks.</summary>
    public static void Register(LuaState state, Component component) => component.StartTask(Step(state));

    private static IEnumerator Step(LuaState state)
    {
        while (true)
        {
            yield return null;
            if (state.IsClosed)
                yield break;
            state.StepThreads(Engine.Current.Clock.Time);
        }
    }
}
