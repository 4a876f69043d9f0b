// The engine keeps its state in statics, as one process runs one game.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Quellor.Game.Tests;
