// The game only supports one world at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
