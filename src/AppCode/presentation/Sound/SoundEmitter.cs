namespace GameEngine.SoundNS;

/// <summary>Plays an event at its object's place, or when the control on it is used. Copies of the object sound too.</summary>
public sealed class SoundEmitter : Component
{
    private EventInstance? _instance;
    private bool _isBound;

    /// <summary>The frame in which it was hidden last.</summary>
    private int _hiddenIn = -1;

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

    /// <summary>Listens to the control, once.</summary>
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
        _hiddenIn = Engine.Current.Clock.FrameCount;
        if (stopsWhenDisabled)
            Stop();
    }

    /// <summary>A click that closes its window still sounds, and quick ones don't cut each other off.</summary>
    private void Sound()
    {
        // Nobody but scripts changes what has been hidden for longer.
        if (Enabled && (SceneObject.ActiveInHierarchy || _hiddenIn == Engine.Current.Clock.FrameCount))
            SoundManager.PlayOneShot(eventName);
    }
}
