using System.Collections;

namespace Game.Extend.Effect;

/// <summary>Plays a sheet of pictures some times after a while, then ends its object.</summary>
public sealed class TextureUVAnimation : Component, IRunsOnce
{
    public Texture? mTex;
    public bool isDestroyMyself = true;

    /// <summary>Negative: for ever.</summary>
    public int LoopTimes = 1;
    public int mTilingsX = 1;
    public int mTilingsY = 1;

    /// <summary>Seconds for each picture, and before the first one.</summary>
    public float changeInterval = 1;
    public float mStartTime;

    private MeshRenderer? mMR;
    private Material? mMat;

    public void SetTilingTex(int index) => SpriteSheet.Show(mMat!, index, mTilingsX, mTilingsY);

    protected override void OnCreated()
    {
        mMR = SceneObject.GetComponent<MeshRenderer>();
        mMat = mMR == null ? null : mMR.Material;
        if (mMat == null)
        {
            GameConsole.Error("mMat == null fatal error !!!");
            Enabled = false;
            return;
        }

        SetTilingTex(0);
        mMR!.Enabled = false;
    }

    protected override void OnStart()
    {
        if (mMat != null)
            StartTask(Play());
    }

    private IEnumerator Play()
    {
        yield return new WaitSeconds(mStartTime);
        mMR!.Enabled = true;
        mMat!.MainTexture = mTex;

        var tiles = mTilingsX * mTilingsY;
        for (var shown = 0; LoopTimes < 0 || shown < LoopTimes * tiles; shown++)
        {
            yield return new WaitSeconds(changeInterval);
            SetTilingTex(shown % tiles);
        }

        if (isDestroyMyself && LoopTimes > 0)
            SceneObject.Destroy();
    }
}
