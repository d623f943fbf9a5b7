public sealed partial class RichText
{
    private const int ImagePoolSize = 20;
    private const int LinkPoolSize = 20;
    private const int UnderlinePoolSize = 20;
    private const int BadgePoolSize = 20;

    private static readonly ObjectPool<ImageItem> s_imagePool = new(ImagePoolSize);
    private static readonly ObjectPool<LinkItem> s_linkPool = new(LinkPoolSize);
    private static readonly ObjectPool<UnderlineItem> s_underlinePool = new(UnderlinePoolSize);
    private static readonly ObjectPool<CountryCodeItem> s_badgePool = new(BadgePoolSize);

    /// <summary>Lets go of what is kept for the next texts.</summary>
    public static void CleanPool()
    {
        HashMarks.CleanPool();
        s_imagePool.ClearPool();
        s_linkPool.ClearPool();
        s_underlinePool.ClearPool();
        s_badgePool.ClearPool();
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
        public float width = DefaultUnderlineWidth;
        public Color color = Color.White;

        public override void Clean()
        {
            base.Clean();
            width = DefaultUnderlineWidth;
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
