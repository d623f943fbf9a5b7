namespace GameEngine.SoundNS;

/// <summary>Plays a sound event at its object's position, or when the control on the same object is used.</summary>
public sealed class SoundEmitter : Component
{
    private EventInstance? _instance;
    private bool _isBound;

    /// <summary>The frame in which the component was last disabled.</summary>
    private int _disabledFrame = -1;

    public string eventName = "";

    public UIHelperType helperType;

    public bool stopsWhenDisabled;

    public void Play()
    {
        if (!SoundManager.CanPlay)
            return;

        _instance?.Stop(fades: true);
        _instance = SoundManager.MakeInstance(eventName, target: Transform);
        _instance?.Start();
    }

    public void Stop() => _instance?.Stop(fades: true);

    /// <summary>Adds a listener to the control, once.</summary>
    internal void Bind()
    {
        if (_isBound || helperType == UIHelperType.None)
            return;

        _isBound = true;
        Component? control = helperType switch
        {
            UIHelperType.Button => GetComponent<Button>(),
            UIHelperType.Toggle => GetComponent<Toggle>(),
            _ => GetComponent<UButton>(),
        };
        if (control is Button button)
            button.OnClick.AddListener(Sound);
        else if (control is Toggle toggle)
            toggle.OnValueChanged.AddListener(_ => Sound());
        else if (control is UButton press)
            press.onClick.AddListener(Sound);
    }

    protected override void OnCreated() => Bind();

    protected override void OnDisabled()
    {
        _disabledFrame = Engine.Current.Clock.FrameCount;
        if (stopsWhenDisabled)
            Stop();
    }

    /// <summary>Plays the sound without stopping earlier ones. Also works if the click has just closed the control's window.</summary>
    private void Sound()
    {
        // A control that was hidden before this frame has been changed by a script, not by the player.
        if (Enabled && (SceneObject.ActiveInHierarchy || _disabledFrame == Engine.Current.Clock.FrameCount))
            SoundManager.PlayOneShot(eventName);
    }
}
