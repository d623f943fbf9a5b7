using System.Text;

// Marks that contain other marks.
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
                Link = value;
        }
    }

    private sealed class UnderlineMark() : BaseMark(UnderlineType)
    {
        public override void Release() => s_underlineMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "color")
                UnderlineColor = GetColorStringFromCode(value);
        }
    }

    private sealed class ColorMark() : BaseMark(ColorType)
    {
        public string? ColorText;

        public override void Clean()
        {
            base.Clean();
            ColorText = null;
        }

        public override void Release() => s_colorMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "color")
                ColorText = GetColorStringFromCode(value);
        }

        public override void FinishReading(int fontSize) => ColorText ??= DefaultColor;

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) =>
            sb.Append("<color=").Append(ColorText).Append('>');

        protected override void AfterTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append("</color>");
    }

    private sealed class SizeMark() : BaseMark(SizeType)
    {
        public int Size;

        public override void Clean()
        {
            base.Clean();
            Size = 0;
        }

        public override void Release() => s_sizeMarkPool.Release(this);

        public override void Read(string key, string value)
        {
            if (key == "size")
                Size = ToNumber(value, Size);
        }

        public override void FinishReading(int fontSize)
        {
            if (Size == 0)
                Size = fontSize;
        }

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) =>
            sb.Append("<size=").Append(Size).Append('>');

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
