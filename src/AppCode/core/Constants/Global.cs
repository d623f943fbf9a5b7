using System.Reflection;
using GameEngine.Utils;
using Plugins.Base;

/// <summary>Values that C# code and scripts share, and lookups of types by name.</summary>
[LuaVisible]
public static class Global
{
    private const string InternalTestKey = "#internal_test";
    private const string InternalUpdateTestKey = "#internal_test_update";

    private static bool s_isInternalTest;
    private static bool s_isInternalUpdateTest;
    private static SettingsStore? s_testFlagSource;
    private static SettingsStore? s_updateTestFlagSource;

    public static string GameVersion { get; set; } = "0.1.0.0";

    /// <summary>The game's assembly; null until the startup code has found it.</summary>
    public static Assembly? AssemblyKestrel { get; set; }

    /// <summary>Whether this is a tester's device: it has its own URL list, or the setting "#internal_test" is 1.</summary>
    public static bool IsInternalTest
    {
        get => ReadFlagOnce(InternalTestKey, ref s_testFlagSource, ref s_isInternalTest);
        set => s_isInternalTest = value;
    }

    /// <summary>Whether to download updates from the test server. Enabled by the setting "#internal_test_update".</summary>
    public static bool IsInternalUpdateText() =>
        ReadFlagOnce(InternalUpdateTestKey, ref s_updateTestFlagSource, ref s_isInternalUpdateTest);

    /// <summary>Finds a component type of the game by its full name. Returns null if there is none.</summary>
    public static Type? GetComponentType(string name)
    {
        if (AssemblyKestrel == null)
        {
            BaseLogger.Error("AssemblyKestrel 为空！！！");
            return null;
        }

        BaseLogger.Info("挂载ComponentType:{0}", name);
        var type = string.IsNullOrEmpty(name) ? null : AssemblyKestrel.GetType(CMixHelper.GetMixedClassName(name));
        if (type == null)
            BaseLogger.Info("找不到类：{0}", name);
        return type;
    }

    /// <summary>Parses an enum value. Returns null if the reference type's assembly doesn't contain the enum.</summary>
    public static object? GetEnumValue(Type? reference, string typeName, string value)
    {
        var type = string.IsNullOrEmpty(typeName) ? null : reference?.Assembly.GetType(typeName);
        if (type is not { IsEnum: true })
            return null;
        if (!Enum.GetNames(type).Contains(value))
            throw new ArgumentException($"{typeName} has no member {value}.");
        return Enum.Parse(type, value);
    }

    public static int EnumValueToInt(object? value) => value == null ? 0 : Convert.ToInt32(value);

    /// <summary>Reads a flag from the settings on the first call. If the key is missing, the flag keeps its value.</summary>
    private static bool ReadFlagOnce(string key, ref SettingsStore? flagSource, ref bool flag)
    {
        var settings = Engine.Current.Settings;
        if (flagSource != settings && settings.Has(key))
            flag = settings.GetInt(key) == 1;
        flagSource = settings;
        return flag;
    }
}
