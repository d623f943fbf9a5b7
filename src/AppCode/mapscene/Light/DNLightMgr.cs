using GameEngine.Utils;

/// <summary>
/// Turns day into night and back: all that stands on the map has the light's colour. Colours move only while the value does,
/// so types of different colours need different values.
/// </summary>
[LuaVisible]
public static class DNLightMgr
{
    private const float UsualChangeTime = 2;
    private const int NoLight = -1;

    private static readonly int s_darkness = Shader.PropertyId("_DNLight");
    private static readonly int s_color = Shader.PropertyId("_EnvColor");

    /// <summary>The types of light: colour, and how dark it is in percent.</summary>
    private static readonly List<(Color Color, int Value)> s_types = [];

    private static int s_lightType = 1;
    private static (Color Color, int Value) s_currentLight = (Color.White, NoLight);
    private static (Color Color, int Value) s_startLight;
    private static (Color Color, int Value) s_endLight;

    /// <summary>In seconds; without a change the first is 0.</summary>
    private static float s_changeTime;
    private static float s_timePassed;

    /// <summary>Sets the types back to the usual ones; what is seen stays.</summary>
    public static void Init()
    {
        s_types.Clear();
        s_types.Add((new Color(0.22f, 0.31f, 0.5f), 50));
        s_types.Add((Color.White, 0));
        s_types.Add((new Color(0.32f, 0.5f, 0.2f), 80));
        s_types.Add((new Color(0.22f, 0.31f, 0.5f), 100));
    }

    /// <summary>Changes a type, or adds the next one.</summary>
    public static void SetDNLightParam(int dn_type, Color light_color, int light_value)
    {
        if (dn_type < 0 || dn_type > s_types.Count)
        {
            GameLogger.Error("SetDNLightParam Err:{0}", dn_type);
            return;
        }

        if (dn_type == s_types.Count)
            s_types.Add(default);
        s_types[dn_type] = (light_color, light_value);
        if (dn_type == s_lightType)
            SetDNLightType(dn_type);
    }

    public static void SetDNLightType(int dn_type) => SetDNLightType(dn_type, UsualChangeTime);

    /// <param name="lerp_time">Seconds; the first light is there at once.</param>
    public static void SetDNLightType(int dn_type, float lerp_time)
    {
        if (dn_type < 0 || dn_type >= s_types.Count)
            return;

        s_lightType = dn_type;
        s_endLight = s_types[dn_type];
        s_timePassed = 0;
        if (lerp_time <= 0 || s_currentLight.Value == NoLight)
        {
            s_changeTime = 0;
            Show(s_endLight);
            return;
        }

        s_changeTime = lerp_time;
        s_startLight = s_currentLight;
    }

    public static int GetDNLightType() => s_lightType;

    public static void Update(float elapsedTime)
    {
        if (s_changeTime <= 0)
            return;

        s_timePassed += elapsedTime;
        if (s_timePassed > s_changeTime)
        {
            s_changeTime = 0;
            Show(s_endLight);
            return;
        }

        var part = s_timePassed / s_changeTime;

        // float.Lerp strays a little between equal values.
        var value = (int)(s_startLight.Value + (s_endLight.Value - s_startLight.Value) * part);
        if (value != s_currentLight.Value)
            Show((Color.Lerp(s_startLight.Color, s_endLight.Color, part), value));
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void ChangeEditorDNInfo(int editor_order, Color dn_color, int dn_value)
    {
    }

    private static void Show((Color Color, int Value) light)
    {
        s_currentLight = light;
        var value = light.Value / 100f;
        Shader.SetGlobalColor(s_color, light.Color);
        Shader.SetGlobalFloat(s_darkness, value);
        EventDispatcher.TriggerEvent("DNLight_Change", value);
    }
}
