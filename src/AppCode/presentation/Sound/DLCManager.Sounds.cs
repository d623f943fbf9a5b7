using GameEngine.SoundNS;

namespace GameEngine.UpdateSys;

public sealed partial class DLCManager
{
    static partial void LoadSounds(int dlcId) => SoundManager.LoadBanksInDLC(dlcId);
}
