using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Plays a sprite sheet animation after a delay, and then destroys its object.</summary>
public sealed class TextureUVAnimation : Component, INonPoolable
{
    public Texture? mTex;
    public bool isDestroyMyself = true;

    /// <summary>How many times to play the animation. If negative, it never ends.</summary>
    public int LoopTimes = 1;

    public int mTilingsX = 1;
    public int mTilingsY = 1;

    /// <summary>Duration of a frame, in seconds.</summary>
    public float changeInterval = 1;

    /// <summary>Delay before the animation starts, in seconds.</summary>
    public float mStartTime;

    private MeshRenderer? _renderer;
    private Material? _material;

    public void SetTilingTex(int index) => SpriteSheet.Show(_material!, index, mTilingsX, mTilingsY);

    protected override void OnCreated()
    {
        _renderer = SceneObject.GetComponent<MeshRenderer>();
        _material = _renderer == null ? null : _renderer.Material;
        if (_material == null)
        {
            GameConsole.Error("mMat == null fatal error !!!");
            Enabled = false;
            return;
        }

        SetTilingTex(0);
        _renderer!.Enabled = false;
    }

    protected override void OnStart()
    {
        if (_material != null)
            StartCoroutine(Play());
    }

    private IEnumerator Play()
    {
        yield return new WaitForSeconds(mStartTime);
        _renderer!.Enabled = true;
        _material!.MainTexture = mTex;

        var tiles = mTilingsX * mTilingsY;
        for (var frame = 0; LoopTimes < 0 || frame < (long)LoopTimes * tiles; frame++)
        {
            yield return new WaitForSeconds(changeInterval);
            SetTilingTex(frame % tiles);
        }

        if (isDestroyMyself && LoopTimes > 0)
            SceneObject.Destroy();
    }
}
