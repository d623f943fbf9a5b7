namespace Platform;

/// <summary>CRC-32, as used by zip archives.</summary>
internal static class Crc32
{
    // Eight tables, to process eight bytes per step.
    private static readonly uint[][] s_tables = CreateTables();

    /// <param name="previousCrc">CRC of the preceding bytes, to continue it.</param>
    public static uint Compute(ReadOnlySpan<byte> bytes, uint previousCrc = 0)
    {
        var (t0, t1, t2, t3) = (s_tables[0], s_tables[1], s_tables[2], s_tables[3]);
        var (t4, t5, t6, t7) = (s_tables[4], s_tables[5], s_tables[6], s_tables[7]);
        var crc = ~previousCrc;
        for (; bytes.Length >= 8; bytes = bytes[8..])
        {
            crc ^= (uint)(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24);
            crc = t7[(byte)crc] ^ t6[(byte)(crc >> 8)] ^ t5[(byte)(crc >> 16)] ^ t4[crc >> 24]
                ^ t3[bytes[4]] ^ t2[bytes[5]] ^ t1[bytes[6]] ^ t0[bytes[7]];
        }

        foreach (var value in bytes)
            crc = t0[(byte)(crc ^ value)] ^ crc >> 8;
        return ~crc;
    }

    private static uint[][] CreateTables()
    {
        var tables = new uint[8][];
        for (var table = 0; table < 8; table++)
        {
            tables[table] = new uint[256];
            for (uint value = 0; value < 256; value++)
            {
                var crc = table == 0 ? value : tables[table - 1][value];
                for (var bit = 0; bit < 8; bit++)
                    crc = (crc & 1) != 0 ? crc >> 1 ^ 0xEDB88320 : crc >> 1;
                tables[table][value] = crc;
            }
        }

        return tables;
    }
}
