namespace GameEngine.SoundNS;

/// <summary>A volume control for several buses, anywhere in the mixer's hierarchy.</summary>
internal sealed class SoundVca
{
    private readonly HashSet<SoundBus> _buses = [];

    public float Volume
    {
        get;
        set
        {
            field = value;
            foreach (var bus in _buses)
                bus.Update();
        }
    }
        = 1;

    public void Add(SoundBus bus)
    {
        _buses.Add(bus);
        bus.AddVca(this);
    }
}
