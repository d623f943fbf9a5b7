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

    /// <summary>A part of the text: a run of letters, a picture, or a tag with all that is in it.</summary>
    private abstract class BaseMark(int markType) : IPoolable
    {
        public readonly int MarkType = markType;
        public BaseMark? Parent;

        /// <summary>The mark's first character in the layout string.</summary>
        public int StartIndex;

        /// <summary>After the mark's last character in the layout string.</summary>
        public int EndIndex;

        /// <summary>What the link around the mark leads to.</summary>
        public string? Link;

        /// <summary>The colour of the line under the mark.</summary>
        public string? UnderlineColor;

        /// <summary>None without any, as most marks are: long texts have thousands.</summary>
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

        /// <summary>Gives the mark back to the pool of its kind.</summary>
        public abstract void Release();

        /// <summary>Takes an attribute of the tag, if it knows it.</summary>
        public virtual void Read(string key, string value)
        {
        }

        /// <summary>Fills in what the tag has not told.</summary>
        public virtual void FinishReading(int fontSize)
        {
        }

        /// <summary>Writes the mark and all that is in it. The outermost link and underline hold for everything inside.</summary>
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

        /// <summary>Takes the places of the laid-out text.</summary>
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

    /// <summary>Collects the visible pictures of a text in their order.</summary>
    private sealed class TraverseData : IPoolable
    {
        public List<SpriteMark>? Sprites;
        public List<TextureMark>? Textures;
        public List<FaceMark>? Faces;

        public void Clean() => (Sprites, Textures, Faces) = (null, null, null);
    }
}
