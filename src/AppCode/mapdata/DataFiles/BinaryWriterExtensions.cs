namespace GameEngine.GameData;

/// <summary>Lets a <see cref="BinaryWriter"/> write more types to data files.</summary>
public static class BinaryWriterExtensions
{
    extension(BinaryWriter writer)
    {
        public void Write(Vector3 value)
        {
            writer.Write(value.X);
            writer.Write(value.Y);
            writer.Write(value.Z);
        }

        public void Write(Vector4 value)
        {
            writer.Write(value.X);
            writer.Write(value.Y);
            writer.Write(value.Z);
            writer.Write(value.W);
        }

        /// <summary>Writes null as an empty string.</summary>
        public void WriteText(string? value) => writer.Write(value ?? "");

        /// <summary>Writes the number of items, followed by the items.</summary>
        public void WriteList<T>(IReadOnlyCollection<T> items, Action<BinaryWriter, T> writeItem)
        {
            writer.Write(items.Count);
            foreach (var item in items)
                writeItem(writer, item);
        }
    }
}
