namespace GameEngine.SoundNS;

/// <summary>A mixer bus, which controls the volume of the events that are routed through it.</summary>
internal sealed class SoundBus(SoundNode node)
{
    private readonly List<SoundVca> _vcas = [];

    public SoundNode Node => node;

    public float Volume
    {
        get;
        set
        {
            field = value;
            Update();
        }
    }
        = 1;

    public void AddVca(SoundVca vca)
    {
        if (!_vcas.Contains(vca))
            _vcas.Add(vca);
        Update();
    }

    /// <summary>Multiplies the bus's own volume by those of its VCAs, and applies the result.</summary>
    public void Update()
    {
        var volume = Volume;
        foreach (var vca in _vcas)
            volume *= vca.Volume;
        node.Volume = volume;
    }
}
