using GameEngine.Utils;

/// <summary>
/// Fades the map's light between day and night. The color is only updated when the darkness changes, so between two types of light
/// that are equally dark, it changes abruptly at the end.
/// </summary>
[LuaVisible]
public static class DNLightMgr
{
    private const float DefaultTransitionDuration = 2;
    private const int UnsetDarkness = -1;

    private static readonly int s_darknessId = Shader.PropertyId("_DNLight");
    private static readonly int s_colorId = Shader.PropertyId("_EnvColor");

    /// <summary>The types of light. The darkness is in percent.</summary>
    private static readonly List<(Color Color, int Darkness)> s_lightsByType = [];

    private static int s_lightType = 1;
    private static (Color Color, int Darkness) s_currentLight = (Color.White, UnsetDarkness);
    private static (Color Color, int Darkness) s_startLight;
    private static (Color Color, int Darkness) s_endLight;

    /// <summary>The duration of the current transition, in seconds; 0 if there is none.</summary>
    private static float s_transitionDuration;

    private static float s_elapsedTransitionTime;

    /// <summary>Resets the types of light to their defaults. Doesn't affect the current light.</summary>
    public static void Init()
    {
        s_lightsByType.Clear();
        s_lightsByType.Add((new Color(0.22f, 0.31f, 0.5f), 50));
        s_lightsByType.Add((Color.White, 0));
        s_lightsByType.Add((new Color(0.32f, 0.5f, 0.2f), 80));
        s_lightsByType.Add((new Color(0.22f, 0.31f, 0.5f), 100));
    }

    /// <summary>Changes a type of light, or adds one if the index is the next free one.</summary>
    public static void SetDNLightParam(int dn_type, Color light_color, int light_value)
    {
        if (dn_type < 0 || dn_type > s_lightsByType.Count)
        {
            GameLogger.Error("SetDNLightParam Err:{0}", dn_type);
            return;
        }

        if (dn_type == s_lightsByType.Count)
            s_lightsByType.Add(default);
        s_lightsByType[dn_type] = (light_color, light_value);
        if (dn_type == s_lightType)
            SetDNLightType(dn_type);
    }

    public static void SetDNLightType(int dn_type) => SetDNLightType(dn_type, DefaultTransitionDuration);

    /// <param name="lerp_time">The duration in seconds. The very first light is applied immediately.</param>
    public static void SetDNLightType(int dn_type, float lerp_time)
    {
        if (dn_type < 0 || dn_type >= s_lightsByType.Count)
            return;

        s_lightType = dn_type;
        s_endLight = s_lightsByType[dn_type];
        s_elapsedTransitionTime = 0;
        if (lerp_time <= 0 || s_currentLight.Darkness == UnsetDarkness)
        {
            s_transitionDuration = 0;
            Show(s_endLight);
            return;
        }

        s_transitionDuration = lerp_time;
        s_startLight = s_currentLight;
    }

    public static int GetDNLightType() => s_lightType;

    public static void Update(float elapsedTime)
    {
        if (s_transitionDuration <= 0)
            return;

        s_elapsedTransitionTime += elapsedTime;
        if (s_elapsedTransitionTime > s_transitionDuration)
        {
            s_transitionDuration = 0;
            Show(s_endLight);
            return;
        }

        var fraction = s_elapsedTransitionTime / s_transitionDuration;

        // float.Lerp isn't exact if both values are equal.
        var value = (int)(s_startLight.Darkness + (s_endLight.Darkness - s_startLight.Darkness) * fraction);
        if (value != s_currentLight.Darkness)
            Show((Color.Lerp(s_startLight.Color, s_endLight.Color, fraction), value));
    }

    /// <summary>Does nothing. Kept for existing scripts.</summary>
    public static void ChangeEditorDNInfo(int editor_order, Color dn_color, int dn_value)
    {
    }

    private static void Show((Color Color, int Darkness) light)
    {
        s_currentLight = light;
        var value = light.Darkness / 100f;
        Shader.SetGlobalColor(s_colorId, light.Color);
        Shader.SetGlobalFloat(s_darknessId, value);
        EventDispatcher.TriggerEvent("DNLight_Change", value);
    }
}
