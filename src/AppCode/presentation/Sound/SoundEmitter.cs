namespace GameEngine.SoundNS;

/// <summary>Plays a sound event at its object's position, or without a position when the control on the same object is used.</summary>
public sealed class SoundEmitter : Component
{
    public string eventName = "";

    public UIHelperType helperType;

    public bool stopsWhenDisabled;

    private SoundEventInstance? _instance;
    private bool _isBoundToControl;

    private int _lastDisabledFrame = -1;

    public void Play()
    {
        if (!SoundManager.CanPlay)
            return;

        _instance?.Stop(fades: true);
        _instance = SoundManager.CreateInstance(eventName, followedTransform: Transform);
        _instance?.Start();
    }

    public void Stop() => _instance?.Stop(fades: true);

    /// <summary>Makes the control play the sound when it is used. Repeated calls have no effect.</summary>
    internal void Bind()
    {
        if (_isBoundToControl || helperType == UIHelperType.None)
            return;

        _isBoundToControl = true;
        Component? control = helperType switch
        {
            UIHelperType.Button => GetComponent<Button>(),
            UIHelperType.Toggle => GetComponent<Toggle>(),
            _ => GetComponent<UButton>(),
        };
        if (control is Button button)
            button.OnClick.AddListener(PlayOneShot);
        else if (control is Toggle toggle)
            toggle.OnValueChanged.AddListener(_ => PlayOneShot());
        else if (control is UButton uButton)
            uButton.onClick.AddListener(PlayOneShot);
    }

    protected override void OnCreated() => Bind();

    protected override void OnDisabled()
    {
        _lastDisabledFrame = Engine.Current.Clock.FrameCount;
        if (stopsWhenDisabled)
            Stop();
    }

    /// <summary>Plays the sound without stopping earlier ones. Also works if the click has just closed the control's window.</summary>
    private void PlayOneShot()
    {
        // If the control was hidden before this frame, a script has changed it, not the player, so it stays silent.
        if (SoundManager.CanPlay && Enabled && (SceneObject.ActiveInHierarchy || _lastDisabledFrame == Engine.Current.Clock.FrameCount))
            SoundManager.PlayOneShot(eventName);
    }
}

/// <summary>The type of control whose use triggers a <see cref="SoundEmitter"/>.</summary>
public enum UIHelperType
{
    None = 0,
    Button = 1,
    Toggle = 2,
    UButton = 3,
}
