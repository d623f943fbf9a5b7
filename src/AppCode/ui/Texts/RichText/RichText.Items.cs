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

    public static void CleanPool()
    {
        HashMarks.CleanPool();
        s_imagePool.ClearPool();
        s_linkPool.ClearPool();
        s_underlinePool.ClearPool();
        s_badgePool.ClearPool();
    }

    /// <summary>An object that covers a range of the laid-out text.</summary>
    private abstract class InlineItem : IPoolable
    {
        /// <summary>Whether at least part of the object is visible.</summary>
        public bool IsSeen;
        public int MarkId;
        public int StartIndex;
        public int EndIndex;
        public SceneObject? SceneObject;

        public virtual void Clean()
        {
            IsSeen = false;
            MarkId = StartIndex = EndIndex = 0;
            SceneObject = null;
        }
    }

    /// <summary>An image or an animated face.</summary>
    private sealed class ImageItem : InlineItem
    {
        public float Width;
        public float Height;
        public UIImageAnimationFace? Animation;

        public override void Clean()
        {
            base.Clean();
            Width = Height = 0;
            Animation = null;
        }
    }

    private sealed class LinkItem : InlineItem;

    private sealed class UnderlineItem : InlineItem
    {
        public float Width = DefaultUnderlineWidth;

        /// <summary>Null for the text's color.</summary>
        public Color? Color;

        public override void Clean()
        {
            base.Clean();
            Width = DefaultUnderlineWidth;
            Color = null;
        }
    }

    /// <summary>A faction's badge.</summary>
    private sealed class CountryCodeItem : InlineItem
    {
        public float Size;

        /// <summary>ID of the faction.</summary>
        public int Faction;

        /// <summary>Shown instead of the faction's name.</summary>
        public string? CustomName;

        public override void Clean()
        {
            base.Clean();
            Size = Faction = 0;
            CustomName = null;
        }
    }
}
