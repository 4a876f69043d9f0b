namespace Quellor.Analysers.Tests;

public sealed class AwaitWithOwnerTests
{
    private const string Code = """
        using System; using System.Runtime.CompilerServices; using System.Threading.Tasks;
        namespace Quellor.Engine
        {
            public class Component { }
            public struct Pause : INotifyCompletion
            {
                public bool IsCompleted => true;
                public Pause GetAwaiter() => this;
                public void GetResult() { }
                public void OnCompleted(Action then) { }
            }
        }
        class Page : Quellor.Engine.Component
        {
            Quellor.Engine.Pause Wait() => default;

            async void Open(Task<int> rooms, ValueTask friends)
            {
                await Wait();
                _ = await rooms;                               //!
                await friends;                                 //!
                await rooms.ConfigureAwait(false);             //!
                Func<Task> later = async () => await Task.Delay(1);   //!
            }
        }
        class Service
        {
            async Task<int> Ask(Task<int> line) => await line;
        }
        """;

    [Fact]
    public Task Tasks_that_components_await_by_themselves_are_reported() => Sample.Check(Code, new AwaitWithOwner());
}
