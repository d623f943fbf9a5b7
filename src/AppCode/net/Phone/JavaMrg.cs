using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Gives scripts access to the features of a phone. On other devices, the methods do nothing or return a default.</summary>
[LuaVisible]
public sealed partial class JavaMrg : Component
{
    private static JavaMrg? s_instance;

    /// <summary>Null before the first frame and on devices that aren't phones.</summary>
    private INativeSide? _phone;

    private static string VoiceFolder => Engine.Current.Folders.TemporaryCache + "/amr/";

    /// <summary>Adds a new instance to the running game's object and deletes the voice messages of the last session.</summary>
    public static void Init()
    {
        s_instance = SceneObject.Find("MonoObject")!.AddComponent<JavaMrg>();
        FileUtils.DeleteDir(VoiceFolder, false);
    }

    public static JavaMrg getInstance()
    {
        if (s_instance == null)
            Init();
        return s_instance!;
    }

    protected override void OnStart() => _phone = NativeSide.Phone;
}
