using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>
/// The scripts' way to what only a phone can do. Where there is no phone, each call does nothing or gives its fallback.
/// </summary>
[LuaVisible]
public sealed partial class JavaMrg : Component
{
    private static JavaMrg? s_instance;

    /// <summary>The phone; none before the first frame, and on other machines.</summary>
    private INativeSide? _phone;

    private static string VoiceFolder => Engine.Current.Folders.TemporaryCache + "/amr/";

    /// <summary>Puts a new one on the object that carries the running game, and forgets the voices of the last run.</summary>
    public static void Init()
    {
        s_instance = SceneObject.Find("MonoObject")!.AddComponent<JavaMrg>();
        FileUtils.DeleteDir(VoiceFolder, false);
    }

    /// <summary>Made when first used.</summary>
    public static JavaMrg getInstance()
    {
        if (s_instance == null)
            Init();
        return s_instance!;
    }

    protected override void OnStart() => _phone = NativeSide.Phone;
}
