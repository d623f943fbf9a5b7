using System.Runtime.InteropServices;

namespace Platform.Tests;

public unsafe class NativeHeapTests
{
    [Fact]
    public void LargeBlocks_AreReturnedToSystem_DespiteSmallOnesBetween()
    {
        const int size = 8 << 20;
        NativeHeap.ReturnLargeBlocks();

        // By default, the C library allocates large blocks on the heap once one has been freed.
        NativeMemory.Free(NativeMemory.Alloc(size));
        var blocks = new nint[20];
        var small = new nint[blocks.Length];
        for (var i = 0; i < blocks.Length; i++)
        {
            blocks[i] = (nint)NativeMemory.Alloc(size);
            new Span<byte>((void*)blocks[i], size).Fill(1);
            small[i] = (nint)NativeMemory.Alloc(size / 20);
        }

        var before = Environment.WorkingSet;
        foreach (var block in blocks)
            NativeMemory.Free((void*)block);
        Assert.InRange(before - Environment.WorkingSet, blocks.Length / 2 * size, long.MaxValue);

        foreach (var block in small)
            NativeMemory.Free((void*)block);
    }
}
