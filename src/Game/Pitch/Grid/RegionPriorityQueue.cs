namespace Corvane.Dravolin.Pitch.Grid;

/// <summary>
/// Sorts cells by value: first by weight, then by closeness to a reference cell, then by closeness to the goal in question. A heap of fixed size that
/// never allocates.
/// </summary>
public sealed class RegionPriorityQueue(int capacity)
{
    private readonly (long Key, int Index)[] heap = new (long, int)[capacity];
    private int refX, refY;
    private bool prefersLowColumns;

    public int Count { get; private set; }

    public void SetParams(int refX, int refY, bool isAttacking, FieldSide side)
    {
        (this.refX, this.refY) = (refX, refY);
        prefersLowColumns = isAttacking == (side == FieldSide.Right);
        Count = 0;
    }

    public void Offer(int index, int x, int y, int weight)
    {
        int near = Math.Max(0, 126 - 2 * (Math.Abs(x - refX) + Math.Abs(y - refY)));
        // One number ranks them all: weight, closeness, column. The index comes last, so that the order never depends on the heap.
        long key = ((((long)weight << 7 | (uint)near) << 10 | (uint)(prefersLowColumns ? 1023 - x : x)) << 14) | (uint)(16383 - index);
        int i = Count++;
        while (i > 0 && heap[(i - 1) / 2].Key < key)
        {
            heap[i] = heap[(i - 1) / 2];
            i = (i - 1) / 2;
        }
        heap[i] = (key, index);
    }

    public bool TryTake(out int index)
    {
        index = -1;
        if (Count == 0) return false;
        index = heap[0].Index;
        (long Key, int Index) last = heap[--Count];
        int i = 0;
        while (2 * i + 1 < Count)
        {
            int child = 2 * i + 1;
            if (child + 1 < Count && heap[child + 1].Key > heap[child].Key) child++;
            if (heap[child].Key <= last.Key) break;
            heap[i] = heap[child];
            i = child;
        }
        heap[i] = last;
        return true;
    }
}
