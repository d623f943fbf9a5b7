public sealed partial class RichText
{
    private const int IMAGEITEM_POOL_SIZE = 20;
    private const int LINKITEM_POOL_SIZE = 20;
    private const int UNDERLINEITEM_POOL_SIZE = 20;
    private const int COUNTRYCODE_POOL_SIZE = 20;

    private static readonly ObjectPool<ImageItem> s_ImageItemPool = new(IMAGEITEM_POOL_SIZE);
    private static readonly ObjectPool<LinkItem> s_LinkItemPool = new(LINKITEM_POOL_SIZE);
    private static readonly ObjectPool<UnderlineItem> s_UnderlineItemPool = new(UNDERLINEITEM_POOL_SIZE);
    private static readonly ObjectPool<CountryCodeItem> s_CountryCodeItemPool = new(COUNTRYCODE_POOL_SIZE);

    /// <summary>Lets go of what is kept for the next texts.</summary>
    public static void CleanPool()
    {
        HashMarks.CleanPool();
        s_ImageItemPool.ClearPool();
        s_LinkItemPool.ClearPool();
        s_UnderlineItemPool.ClearPool();
        s_CountryCodeItemPool.ClearPool();
    }

    /// <summary>Something that lies over a part of the laid-out text.</summary>
    private abstract class InlineItem : IPoolable
    {
        /// <summary>Whether a part of it is seen.</summary>
        public bool active;
        public int markId;
        public int startIndex;
        public int endIndex;
        public SceneObject? gameObject;

        public virtual void Clean()
        {
            active = false;
            markId = startIndex = endIndex = 0;
            gameObject = null;
        }
    }

    /// <summary>A picture or a face.</summary>
    private sealed class ImageItem : InlineItem
    {
        public float width;
        public float height;
        public UIImageAnimationFace? animation;

        public override void Clean()
        {
            base.Clean();
            width = height = 0;
            animation = null;
        }
    }

    private sealed class LinkItem : InlineItem;

    private sealed class UnderlineItem : InlineItem
    {
        public float width = DEFAULT_UNDERLINE_WIDTH;
        public Color color = Color.White;

        public override void Clean()
        {
            base.Clean();
            width = DEFAULT_UNDERLINE_WIDTH;
            color = Color.White;
        }
    }

    /// <summary>A faction's badge.</summary>
    private sealed class CountryCodeItem : InlineItem
    {
        public float size;

        /// <summary>The faction.</summary>
        public int cid;

        /// <summary>Shown in place of the faction's name.</summary>
        public string? customCid;

        public override void Clean()
        {
            base.Clean();
            size = cid = 0;
            customCid = null;
        }
    }
}
