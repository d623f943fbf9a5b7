using System.Runtime.InteropServices;
using System.Text;

public sealed partial class TextPlus
{
    private const int RootType = 0;
    private const int TextType = 1;
    private const int SpriteType = 2;
    private const int TextureType = 3;
    private const int FaceType = 4;
    private const int LinkType = 5;
    private const int UnderlineType = 6;
    private const int ColorType = 7;
    private const int SizeType = 8;
    private const int ItalicType = 9;
    private const int BoldType = 10;

    /// <summary>A node of the parsed text: plain characters, an image, or a tag with its contents.</summary>
    private abstract class BaseMark(int markType) : IPoolable
    {
        public readonly int MarkType = markType;
        public BaseMark? Parent;

        /// <summary>Index of the mark's first character in the layout string.</summary>
        public int StartIndex;

        /// <summary>Index after the mark's last character in the layout string.</summary>
        public int EndIndex;

        /// <summary>Target of the link that contains the mark, or null.</summary>
        public string? Link;

        /// <summary>Color of the mark's underline, or null.</summary>
        public string? UnderlineColor;

        /// <summary>Null if there are none, to save memory: long texts have thousands of marks.</summary>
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
            (Parent, _children, Link, UnderlineColor) = (null, null, null, null);
            StartIndex = EndIndex = 0;
        }

        /// <summary>Returns the mark to the pool of its type.</summary>
        public abstract void Release();

        /// <summary>Applies an attribute of the tag. Unknown attributes are ignored.</summary>
        public virtual void Read(string key, string value)
        {
        }

        /// <summary>Sets the default values of missing attributes.</summary>
        public virtual void FinishReading(int fontSize)
        {
        }

        /// <summary>
        /// Writes the mark and its contents to the layout string. The outermost link and underline apply to everything inside them.
        /// </summary>
        public void TraverseMark(StringBuilder sb, TraverseData? traverseData, string? link, string? underline)
        {
            Link = link ?? Link;
            UnderlineColor = underline ?? UnderlineColor;
            StartIndex = sb.Length;
            BeforeTraverseChildrenMark(sb, traverseData);
            foreach (var child in Children)
                child.TraverseMark(sb, traverseData, Link, UnderlineColor);
            AfterTraverseChildrenMark(sb, traverseData);
            EndIndex = sb.Length;
        }

        /// <summary>Reads the positions of the mark and its contents from the laid-out text.</summary>
        public void TraverseVertex(VertexData vertexData)
        {
            TraverseVertexImplement(vertexData);
            foreach (var child in Children)
                child.TraverseVertex(vertexData);
        }

        protected virtual void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData)
        {
        }

        protected virtual void AfterTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData)
        {
        }

        protected virtual void TraverseVertexImplement(VertexData vertexData)
        {
        }
    }

    /// <summary>Collects the visible images of the text, in order and by type.</summary>
    private sealed class TraverseData : IPoolable
    {
        public List<SpriteMark>? Sprites;
        public List<TextureMark>? Textures;
        public List<FaceMark>? Faces;

        public void Clean() => (Sprites, Textures, Faces) = (null, null, null);
    }
}
