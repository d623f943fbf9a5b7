using System.Text;

public sealed partial class TextPlus
{
    /// <summary>A run of letters.</summary>
    private sealed class TextMark() : BaseMark(TextType)
    {
        public string? text;

        public override void Clean()
        {
            base.Clean();
            text = null;
        }

        public override void Release() => s_textMarkPool.Release(this);

        protected override void BeforeTraverseChildrenMark(StringBuilder sb, TraverseData? traverseData) => sb.Append(text);

        protected override void TraverseVertexImplement(VertexData vertexData)
        {
            var end = Math.Min(endIndex, vertexData.characterCount);
            vertexData.AddVertices(startIndex, end);
            if (link == null && underline == null)
                return;

            var lines = vertexData.Lines;
            var begin = startIndex;
            for (var i = 0; i < lines.Length && lines[i].FirstCharacter <= end; i++)
            {
                var lineEnd = Math.Min(end, i + 1 < lines.Length ? lines[i + 1].FirstCharacter : vertexData.characterCount);
                if (lineEnd <= begin)
                    continue;

                var area = vertexData.GetArea(begin, lineEnd - 1) with { param = link };
                if (link != null)
                    vertexData.linkAreas!.Add(area);
                if (underline != null)
                    vertexData.underlineAreas!.Add(area with { color = underline });
                begin = lineEnd;
            }
        }
    }
}
