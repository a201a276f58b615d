// The game knows one world at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
