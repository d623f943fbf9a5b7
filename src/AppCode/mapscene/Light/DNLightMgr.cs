/// <summary>Turns day into night. It is always day yet.</summary>
[LuaVisible]
public static class DNLightMgr
{
    public static void Init()
    {
    }
}
