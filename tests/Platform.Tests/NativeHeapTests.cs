using System.Runtime.InteropServices;

namespace Platform.Tests;

public unsafe class NativeHeapTests
{
    [Fact]
    public void LargeBlocks_AreReturnedToSystem_DespiteSmallOnesBetween()
    {
        const int size = 8 << 20;
        NativeHeap.SetAllocationThresholds();

        // By default, the C library allocates large blocks on the heap once one has been freed.
        NativeMemory.Free(NativeMemory.Alloc(size));
        var largeBlocks = new nint[20];
        var smallBlocks = new nint[largeBlocks.Length];
        for (var i = 0; i < largeBlocks.Length; i++)
        {
            largeBlocks[i] = (nint)NativeMemory.Alloc(size);
            new Span<byte>((void*)largeBlocks[i], size).Fill(1);
            smallBlocks[i] = (nint)NativeMemory.Alloc(size / 20);
        }

        var before = Environment.WorkingSet;
        foreach (var block in largeBlocks)
            NativeMemory.Free((void*)block);
        Assert.InRange(before - Environment.WorkingSet, largeBlocks.Length / 2 * size, long.MaxValue);

        foreach (var block in smallBlocks)
            NativeMemory.Free((void*)block);
    }
}
