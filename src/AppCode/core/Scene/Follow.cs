/// <summary>Keeps its object at an offset from another object.</summary>
[LuaVisible]
public sealed class Follow : Component, IStep
{
    public Transform? follows;
    public float followx;
    public float followy;
    public float followz;

    void IStep.Step(in FrameTime time)
    {
        if (follows != null)
            Transform.Position = follows.Position + new Vector3(followx, followy, followz);
    }
}
