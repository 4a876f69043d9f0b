using System.Net.WebSockets;
using System.Text.Json;
using System.Threading.Channels;

namespace Quellor.Service;

/// <summary>A socket for each machine that a player has on, where he hears what others do. It is also his sign of life.</summary>
internal static class EventCalls
{
    private static readonly TimeSpan SignOfLife = TimeSpan.FromSeconds(20);

    public static void Map(RouteGroupBuilder calls) => calls.Signed("events")
        .MapGet("", async (HttpContext call, IGrainFactory grains, IHostApplicationLifetime life) =>
        {
            if (!call.WebSockets.IsWebSocketRequest) return Said.Refused(OnlineError.BadRequest);
            using var socket = await call.WebSockets.AcceptWebSocketAsync(new WebSocketAcceptContext { KeepAliveInterval = SignOfLife, KeepAliveTimeout = SignOfLife });
            using var end = CancellationTokenSource.CreateLinkedTokenSource(call.RequestAborted, life.ApplicationStopping);
            await Serve(socket, grains.GetGrain<IPlayer>(Callers.Player(call)), grains, end);
            return Results.Empty;
        });

    private static async Task Serve(WebSocket socket, IPlayer player, IGrainFactory grains, CancellationTokenSource end)
    {
        var sink = new Sink();
        var reference = grains.CreateObjectReference<IEventSink>(sink);
        try
        {
            await player.Watch(reference);
            // Now nothing can be missed, so whoever waits for this may read his rooms.
            await socket.SendAsync("{}"u8.ToArray(), WebSocketMessageType.Text, true, end.Token);
            var listening = Listen(socket, end);
            // Whoever was forgotten meanwhile has missed something. He comes back, and reads anew.
            while (await PassOn(sink, socket, end.Token) && await player.Watch(reference)) { }

            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, default);
            end.CancelAfter(SignOfLife);
            await listening;
        }
        catch (Exception fault) when (fault is OperationCanceledException or WebSocketException)
        {
            // Gone without a word, as players do.
        }
        finally
        {
            grains.DeleteObjectReference<IEventSink>(reference);
            // It is held weakly elsewhere.
            GC.KeepAlive(sink);
        }
    }

    /// <summary>Tells the player his news until the next sign of life is due, however much there is. False when the service wants no more of this socket.</summary>
    private static async Task<bool> PassOn(Sink sink, WebSocket socket, CancellationToken end)
    {
        using var pause = CancellationTokenSource.CreateLinkedTokenSource(end);
        pause.CancelAfter(SignOfLife);
        try
        {
            while (await sink.News.Reader.WaitToReadAsync(pause.Token))
                while (sink.News.Reader.TryRead(out var news)) await socket.SendAsync(JsonSerializer.SerializeToUtf8Bytes(news, Json.Options), WebSocketMessageType.Text, true, end);
            return false;
        }
        catch (OperationCanceledException) when (!end.IsCancellationRequested)
        {
            return true;
        }
    }

    /// <summary>Players say nothing here; this only notices that one leaves.</summary>
    private static async Task Listen(WebSocket socket, CancellationTokenSource end)
    {
        var nothing = new byte[64];
        try
        {
            while ((await socket.ReceiveAsync(nothing, end.Token)).MessageType != WebSocketMessageType.Close) { }
        }
        catch (Exception fault) when (fault is OperationCanceledException or WebSocketException) { }

        await end.CancelAsync();
    }

    /// <summary>Whoever reads too slowly misses the oldest; rooms come whole, so the newest tells all.</summary>
    private sealed class Sink : IEventSink
    {
        public Channel<OnlineEvent> News { get; } = Channel.CreateBounded<OnlineEvent>(new BoundedChannelOptions(64) { FullMode = BoundedChannelFullMode.DropOldest });

        public Task Tell(OnlineEvent news)
        {
            News.Writer.TryWrite(news);
            return Task.CompletedTask;
        }

        public Task Close()
        {
            News.Writer.TryComplete();
            return Task.CompletedTask;
        }
    }
}
