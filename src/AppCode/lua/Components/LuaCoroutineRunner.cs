using System.Collections;

namespace LuaInterface;

/// <summary>Resumes the scripts' coroutines every frame.</summary>
internal static class LuaCoroutineRunner
{
    /// <summary>Runs until the component's object is deactivated or the Lua state is closed.</summary>
    public static void Start(LuaState state, Component component) => component.StartCoroutine(ResumeEveryFrame(state));

    private static IEnumerator ResumeEveryFrame(LuaState state)
    {
        while (true)
        {
            yield return null;
            if (state.IsClosed)
                yield break;
            state.ResumeCoroutines(Engine.Current.Clock.Time);
        }
    }
}
