using System.Net;
using System.Net.WebSockets;
using System.Text.Json;

namespace Quellor;

/// <summary>
/// What others do, as it happens. The socket lives beside the game and comes back by itself, a little later after each failure. What happened while it
/// was away isn't told again, so whoever cares reads anew when <see cref="IsOpen"/> turns true.
/// </summary>
public sealed class ServiceEvents : IDisposable
{
    private const int Longest = 256 << 10;

    private static readonly int[] Pauses = [1, 2, 5, 10];

    private readonly ServiceCalls _calls;
    private readonly SynchronizationContext _game = SynchronizationContext.Current!;
    private CancellationTokenSource? _end;
    private (ServiceAddress?, string, int) _listensAs;

    public ServiceEvents(ServiceCalls calls) => _calls = calls;

    public bool IsOpen { get; private set; }

    public Signal Turned { get; } = new();

    public Signal<OnlineEvent> Heard { get; } = new();

    /// <summary>Whenever somebody is signed in. Nobody hears on for a player who was there before him.</summary>
    public void Begin()
    {
        var player = (_calls.Address, _calls.Player, _calls.Moves);
        if (_end is not null && _listensAs == player) return;
        End();
        _listensAs = player;
        _end = new CancellationTokenSource();
        _ = Keep(_end.Token);
    }

    public void End()
    {
        Dispose();
        Turn(false, CancellationToken.None);
    }

    public void Dispose()
    {
        _end?.Cancel();
        _end = null;
    }

    private async Task Keep(CancellationToken end)
    {
        for (var failures = 0; !end.IsCancellationRequested; failures++)
        {
            if (await _calls.SignIn() == OnlineError.None)
            {
                var token = _calls.Token;
                if (await Task.Run(() => Listen(token, end))) failures = -1;
                Turn(false, end);
            }

            await Task.Delay(TimeSpan.FromSeconds(Pauses[Math.Clamp(failures, 0, Pauses.Length - 1)]));
        }
    }

    /// <summary>True when the line stood at all.</summary>
    private async Task<bool> Listen(string token, CancellationToken end)
    {
        var stood = false;
        using var socket = new ClientWebSocket();
        // Whoever takes the call may hang himself. Once the line stands, it may be silent for hours.
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end);
        patience.CancelAfter(TimeSpan.FromSeconds(ServiceCalls.Patience.Answer));
        try
        {
            using var way = new HttpMessageInvoker(_calls.Handler());
            socket.Options.SetRequestHeader("Authorization", $"Bearer {token}");
            socket.Options.CollectHttpResponseDetails = true;
            socket.Options.KeepAliveInterval = socket.Options.KeepAliveTimeout = TimeSpan.FromSeconds(20);
            await socket.ConnectAsync(new Uri($"wss://{_calls.Address!.Host}:{_calls.Address.Port}/v1/events"), way, patience.Token);
            var buffer = new byte[Longest];
            while (true)
            {
                var length = 0;
                ValueWebSocketReceiveResult piece;
                do
                {
                    piece = await socket.ReceiveAsync(buffer.AsMemory(length), patience.Token);
                    length += piece.Count;
                    if (piece.MessageType == WebSocketMessageType.Close || length == Longest) return stood;
                }
                while (!piece.EndOfMessage);

                // The first says only that nothing is missed from here on.
                if (!stood)
                {
                    patience.CancelAfter(Timeout.InfiniteTimeSpan);
                    Post(() => Turn(true, end));
                }
                else if (JsonSerializer.Deserialize<OnlineEvent>(buffer.AsSpan(0, length), ServiceCalls.Json) is { } news)
                {
                    Post(() => Heard.Raise(news));
                }

                stood = true;
            }
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or JsonException or IOException)
        {
            if (socket.HttpStatusCode == HttpStatusCode.Unauthorized) Post(() => _calls.Forget(token));
            return stood;
        }

        void Post(Action told) => _game.Post(_ =>
        {
            if (!end.IsCancellationRequested) told();
        }, null);
    }

    private void Turn(bool open, CancellationToken end)
    {
        if (IsOpen == open || end.IsCancellationRequested) return;
        IsOpen = open;
        Turned.Raise();
    }
}
