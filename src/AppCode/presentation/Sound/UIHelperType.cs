namespace GameEngine.SoundNS;

/// <summary>The type of control whose use triggers a <see cref="SoundEmitter"/>.</summary>
public enum UIHelperType
{
    None = 0,
    Button = 1,
    Toggle = 2,
    UButton = 3,
}
