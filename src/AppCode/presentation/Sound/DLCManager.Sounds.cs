using GameEngine.SoundNS;

namespace GameEngine.UpdateSys;

public sealed partial class DLCManager
{
    private static partial void LoadSounds(int dlcId) => SoundManager.LoadBanksInDLC(dlcId);
}
