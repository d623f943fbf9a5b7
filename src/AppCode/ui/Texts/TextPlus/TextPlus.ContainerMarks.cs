using System.Text;

// Marks that have others in them.
public sealed partial class TextPlus
{
    private sealed class RootMark() : BaseMark(RootType)
    {
        public override void Release() => s_rootMarkPool.Release(this);
    }

    private sealed class LinkMark() : BaseMark(LinkType)
    {
        public override void Release() => s_linkMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "link")
                link = value;
        }
    }

    private sealed class UnderlineMark() : BaseMark(UnderlineType)
    {
        public override void Release() => s_underlineMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "color")
                underline = GetColorStringFromCode(value);
        }
    }

    private sealed class ColorMark() : BaseMark(ColorType)
    {
        public string? colorString;

        public override void Clean()
        {
            base.Clean();
            colorString = null;
        }

        public override void Release() => s_colorMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "color")
                colorString = GetColorStringFromCode(value);
        }

        public override void FinishReading(int fontSize) => colorString ??= DefaultColor;

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) =>
            sb.Append("<color=").Append(colorString).Append('>');

        protected override void AfterTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("</color>");
    }

    private sealed class SizeMark() : BaseMark(SizeType)
    {
        public int size;

        public override void Clean()
        {
            base.Clean();
            size = 0;
        }

        public override void Release() => s_sizeMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "size")
                size = ToNumber(value, size);
        }

        public override void FinishReading(int fontSize)
        {
            if (size == 0)
                size = fontSize;
        }

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) =>
            sb.Append("<size=").Append(size).Append('>');

        protected override void AfterTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("</size>");
    }

    private sealed class ItalicMark() : BaseMark(ItalicType)
    {
        public override void Release() => s_italicMarkPool.Release(this);

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("<i>");

        protected override void AfterTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("</i>");
    }

    private sealed class BoldMark() : BaseMark(BoldType)
    {
        public override void Release() => s_boldMarkPool.Release(this);

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("<b>");

        protected override void AfterTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("</b>");
    }
}
