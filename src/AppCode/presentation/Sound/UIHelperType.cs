namespace GameEngine.SoundNS;

/// <summary>The control whose use an emitter sounds for.</summary>
public enum UIHelperType
{
    None = 0,
    Button = 1,
    Toggle = 2,
    UButton = 3,
}
