using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// The boss's weapon.
internal abstract partial class SLGBossRenderObj
{
    private LoadGoItem? _weaponLoad;
    private int _weaponId;

    /// <summary>Equips a weapon as soon as the model is loaded. 0 removes the weapon.</summary>
    public void EquipWeapon(int weapon_id)
    {
        _weaponId = weapon_id;
        if (!_isModelLoaded)
            return;

        RemoveWeapon();
        if (weapon_id == 0)
            return;

        var hand = _model!.GetWeaponBindPoint();
        if (hand == null)
        {
            GameLogger.Error("没有武器绑定点:{0}", _renderInfo!.model_id);
            return;
        }

        _weaponLoad = new LoadGoItem(
            $"Model/Weapon/{weapon_id}/mo{weapon_id}.assetbundle", weapon => PutInHand((SceneObject)weapon!, hand),
            () => GameLogger.Error("加载武器失败:" + weapon_id), null);
        _weaponLoad.StartLoad(false);
    }

    private static void PutInHand(SceneObject weapon, Transform hand)
    {
        weapon.Layer = hand.SceneObject.Layer;
        weapon.Transform.SetParent(hand, false);
        weapon.Transform.LocalPosition = Vector3.Zero;
        weapon.Transform.LocalRotation = Quaternion.Identity;
        weapon.Transform.LocalScale = Vector3.One;
    }

    private void RemoveWeapon()
    {
        _weaponLoad?.Dispose();
        _weaponLoad = null;
    }
}
