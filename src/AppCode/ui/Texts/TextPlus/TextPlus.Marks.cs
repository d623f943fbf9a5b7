using System.Runtime.InteropServices;
using System.Text;

// The marks: nodes of the tree into which text with tags is parsed.
public sealed partial class TextPlus
{
    private const int RootMarkType = 0;
    private const int TextMarkType = 1;
    private const int SpriteMarkType = 2;
    private const int TextureMarkType = 3;
    private const int FaceMarkType = 4;
    private const int LinkMarkType = 5;
    private const int UnderlineMarkType = 6;
    private const int ColorMarkType = 7;
    private const int SizeMarkType = 8;
    private const int ItalicMarkType = 9;
    private const int BoldMarkType = 10;

    /// <summary>A node of the parsed text: plain characters, an image, or a tag with its contents.</summary>
    private abstract class BaseMark(int markType) : IPoolable
    {
        public readonly int MarkType = markType;
        public BaseMark? Parent;

        /// <summary>Index of the mark's first character in the layout string.</summary>
        public int StartIndex;

        /// <summary>Index after the mark's last character in the layout string.</summary>
        public int EndIndex;

        /// <summary>Null if the mark isn't part of a link.</summary>
        public string? LinkTarget;

        /// <summary>Color of the underline, such as "#ff0000". Null if the mark isn't underlined.</summary>
        public string? UnderlineColor;

        /// <summary>Null if there are none, to save memory: long messages have thousands of marks.</summary>
        private List<BaseMark>? _children;

        private ReadOnlySpan<BaseMark> Children => CollectionsMarshal.AsSpan(_children);

        public void AddChild(BaseMark child)
        {
            child.Parent = this;
            (_children ??= ListPool<BaseMark>.Get()).Add(child);
        }

        public virtual void Clean()
        {
            foreach (var child in Children)
                child.Release();
            ListPool<BaseMark>.Release(_children);
            (Parent, _children, LinkTarget, UnderlineColor) = (null, null, null, null);
            StartIndex = EndIndex = 0;
        }

        /// <summary>Returns the mark to the pool of its type.</summary>
        public abstract void Release();

        /// <summary>Applies an attribute of the tag. Unknown attributes are ignored.</summary>
        public virtual void ApplyAttribute(string key, string value)
        {
        }

        /// <summary>Sets the default values of missing attributes.</summary>
        public virtual void ApplyDefaults(int fontSize)
        {
        }

        /// <summary>
        /// Writes the mark and its contents to the layout string. The outermost link and underline apply to everything inside them.
        /// </summary>
        public void Write(StringBuilder output, ImageLists? images, string? link, string? underline)
        {
            LinkTarget = link ?? LinkTarget;
            UnderlineColor = underline ?? UnderlineColor;
            StartIndex = output.Length;
            WriteStart(output, images);
            foreach (var child in Children)
                child.Write(output, images, LinkTarget, UnderlineColor);
            WriteEnd(output, images);
            EndIndex = output.Length;
        }

        /// <summary>Reads the positions of the mark and its contents from the laid-out text.</summary>
        public void ReadLayout(VertexData vertexData)
        {
            ReadOwnLayout(vertexData);
            foreach (var child in Children)
                child.ReadLayout(vertexData);
        }

        protected virtual void WriteStart(StringBuilder output, ImageLists? images)
        {
        }

        protected virtual void WriteEnd(StringBuilder output, ImageLists? images)
        {
        }

        protected virtual void ReadOwnLayout(VertexData vertexData)
        {
        }
    }

    /// <summary>Collects the visible images of the text, in order and by type.</summary>
    private sealed class ImageLists : IPoolable
    {
        public List<SpriteMark>? Sprites;
        public List<TextureMark>? Textures;
        public List<FaceMark>? Faces;

        public void Clean() => (Sprites, Textures, Faces) = (null, null, null);
    }

    private sealed class RootMark() : BaseMark(RootMarkType)
    {
        public override void Release() => s_rootMarkPool.Release(this);
    }

    private sealed class LinkMark() : BaseMark(LinkMarkType)
    {
        public override void Release() => s_linkMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "link")
                LinkTarget = value;
        }
    }

    private sealed class UnderlineMark() : BaseMark(UnderlineMarkType)
    {
        public override void Release() => s_underlineMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "color")
                UnderlineColor = GetColorStringFromCode(value);
        }
    }

    private sealed class ColorMark() : BaseMark(ColorMarkType)
    {
        public string? ColorString;

        public override void Clean()
        {
            base.Clean();
            ColorString = null;
        }

        public override void Release() => s_colorMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "color")
                ColorString = GetColorStringFromCode(value);
        }

        public override void ApplyDefaults(int fontSize) => ColorString ??= DefaultColor;

        protected override void WriteStart(StringBuilder output, ImageLists? images) =>
            output.Append("<color=").Append(ColorString).Append('>');

        protected override void WriteEnd(StringBuilder output, ImageLists? images) => output.Append("</color>");
    }

    private sealed class SizeMark() : BaseMark(SizeMarkType)
    {
        public int Size;

        public override void Clean()
        {
            base.Clean();
            Size = 0;
        }

        public override void Release() => s_sizeMarkPool.Release(this);

        public override void ApplyAttribute(string key, string value)
        {
            if (key == "size")
                Size = ParseNumber(value, Size);
        }

        public override void ApplyDefaults(int fontSize)
        {
            if (Size == 0)
                Size = fontSize;
        }

        protected override void WriteStart(StringBuilder output, ImageLists? images) =>
            output.Append("<size=").Append(Size).Append('>');

        protected override void WriteEnd(StringBuilder output, ImageLists? images) => output.Append("</size>");
    }

    private sealed class ItalicMark() : BaseMark(ItalicMarkType)
    {
        public override void Release() => s_italicMarkPool.Release(this);

        protected override void WriteStart(StringBuilder output, ImageLists? images) => output.Append("<i>");

        protected override void WriteEnd(StringBuilder output, ImageLists? images) => output.Append("</i>");
    }

    private sealed class BoldMark() : BaseMark(BoldMarkType)
    {
        public override void Release() => s_boldMarkPool.Release(this);

        protected override void WriteStart(StringBuilder output, ImageLists? images) => output.Append("<b>");

        protected override void WriteEnd(StringBuilder output, ImageLists? images) => output.Append("</b>");
    }

    /// <summary>Plain characters between tags.</summary>
    private sealed class TextMark() : BaseMark(TextMarkType)
    {
        public string? Text;

        public override void Clean()
        {
            base.Clean();
            Text = null;
        }

        public override void Release() => s_textMarkPool.Release(this);

        protected override void WriteStart(StringBuilder output, ImageLists? images) => output.Append(Text);

        protected override void ReadOwnLayout(VertexData vertexData)
        {
            var end = Math.Min(EndIndex, vertexData.CharacterCount);
            vertexData.AddVertices(StartIndex, end);
            if (LinkTarget == null && UnderlineColor == null)
                return;

            var lines = vertexData.Lines;
            var begin = StartIndex;
            for (var i = 0; i < lines.Length && lines[i].FirstCharacter <= end; i++)
            {
                var lineEnd = Math.Min(end, i + 1 < lines.Length ? lines[i + 1].FirstCharacter : vertexData.CharacterCount);
                if (lineEnd <= begin)
                    continue;

                var area = vertexData.GetArea(begin, lineEnd - 1) with { LinkTarget = LinkTarget };
                if (LinkTarget != null)
                    vertexData.LinkAreas!.Add(area);
                if (UnderlineColor != null)
                    vertexData.UnderlineAreas!.Add(area with { UnderlineColor = UnderlineColor });
                begin = lineEnd;
            }
        }
    }
}
