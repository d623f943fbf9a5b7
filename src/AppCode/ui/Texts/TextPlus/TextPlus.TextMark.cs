using System.Text;

public sealed partial class TextPlus
{
    /// <summary>Plain characters.</summary>
    private sealed class TextMark() : BaseMark(TextType)
    {
        public string? Text;

        public override void Clean()
        {
            base.Clean();
            Text = null;
        }

        public override void Release() => s_textMarkPool.Release(this);

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append(Text);

        protected override void TraverseVertexImplement(VertexData vertexData)
        {
            var end = Math.Min(EndIndex, vertexData.CharacterCount);
            vertexData.AddVertices(StartIndex, end);
            if (Link == null && UnderlineColor == null)
                return;

            var lines = vertexData.Lines;
            var begin = StartIndex;
            for (var i = 0; i < lines.Length && lines[i].FirstCharacter <= end; i++)
            {
                var lineEnd = Math.Min(end, i + 1 < lines.Length ? lines[i + 1].FirstCharacter : vertexData.CharacterCount);
                if (lineEnd <= begin)
                    continue;

                var area = vertexData.GetArea(begin, lineEnd - 1) with { Link = Link };
                if (Link != null)
                    vertexData.LinkAreas!.Add(area);
                if (UnderlineColor != null)
                    vertexData.UnderlineAreas!.Add(area with { Color = UnderlineColor });
                begin = lineEnd;
            }
        }
    }
}
