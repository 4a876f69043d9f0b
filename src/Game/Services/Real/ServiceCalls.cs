using System.Collections;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Quellor;

/// <summary>
/// Calls to a service. Begun on the game's thread, they come back to it. A service that didn't answer isn't asked again for a moment, so that a
/// page full of calls doesn't wait for each of them.
/// </summary>
public sealed class ServiceCalls : IDisposable
{
    /// <summary>Seconds. Less than <see cref="JoinRecovery.RetryDelayMs"/>: whoever goes back as soon as his line does is let in with the second try.</summary>
    private const double Rest = 1.5;

    private const int FarewellMs = 400;

    /// <summary>Seconds until a service counts as out of reach, and until nobody waits for its answer any more. Tests wait longer, as their machine may have more to do.</summary>
    internal static (double Reach, double Answer) Patience { get; set; } = (5, 15);

    /// <summary>Bytes. Nothing that is asked for is as long.</summary>
    private const int LongestAnswer = 8 << 20;

    /// <summary>An answer that lacks what it must have is none.</summary>
    internal static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true, TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { RefuseGaps } },
    };

    private readonly List<Task> _underWay = [];
    private HttpClient? _http;
    private double _restsUntil;
    private string _trouble = "";
    private volatile Line? _line;
    private Task<OnlineError>? _signingIn;

    /// <param name="seat">Several players of one machine are told apart by it.</param>
    public ServiceCalls(ServicePlace place, string seat) => (Place, Seat) = (place, seat);

    public ServicePlace Place { get; }

    public string Seat { get; }

    /// <summary>Of the service in use. Null until one was found.</summary>
    public ServiceAddress? Address { get; private set; }

    public ServiceIdentity? Identity { get; private set; }

    /// <summary>How often this machine has had another address since.</summary>
    internal int Moves { get; private set; }

    /// <summary>Empty while nobody is signed in.</summary>
    public string Player { get; private set; } = "";

    public string Token { get; private set; } = "";

    /// <summary>The service hasn't answered yet.</summary>
    internal bool IsWaiting => _underWay.Exists(static call => !call.IsCompleted);

    public SocketsHttpHandler Handler()
    {
        // A certificate may come when the game has gone to another service already.
        var identity = Identity!;
        return new SocketsHttpHandler
        {
            // Who answers may not send the game anywhere else.
            AllowAutoRedirect = false,
            UseProxy = !Address!.IsNear,
            ConnectTimeout = TimeSpan.FromSeconds(Patience.Reach),
            ConnectCallback = Connect,
            SslOptions = { RemoteCertificateValidationCallback = (_, certificate, chain, faults) => identity.Trusts(certificate, faults, chain) },
        };
    }

    public Task<Answer<T>> Get<T>(string path) => Signed<T>(HttpMethod.Get, path, null);

    public Task<Answer<T>> Post<T>(string path, object? said) => Signed<T>(HttpMethod.Post, path, said);

    public Task<Answer<T>> Put<T>(string path, object? said) => Signed<T>(HttpMethod.Put, path, said);

    public Task<Answer<T>> Patch<T>(string path, object said) => Signed<T>(HttpMethod.Patch, path, said);

    public Task<Answer<Done>> Delete(string path) => Signed<Done>(HttpMethod.Delete, path, null);

    /// <summary>As whom this machine remembers, or as somebody new. Several at once are one.</summary>
    public Task<OnlineError> SignIn()
    {
        if (Token.Length > 0) return Task.FromResult(OnlineError.None);
        return _signingIn is { IsCompleted: false } ? _signingIn : _signingIn = Begin();

        async Task<OnlineError> Begin()
        {
            if (!await Reach()) return OnlineError.NoService;
            // Who answers there shows with the first call. A guest stays somebody of his own, also at the service that he uses at home.
            if ((Identity!.Secret.Length == 0 || Identity.IsGuest) && !Place.IsFixed && (await Date()).Ok) Identity.FindAgain();
            if (Identity.Secret.Length > 0)
            {
                var known = await Ask<SignedIn>(HttpMethod.Post, "tokens", new SignIn(Identity.Player, Identity.Secret));
                if (known.Ok) return Take(known.Value);
                if (known.Error != OnlineError.SignedOut) return known.Error;
                foreach (var (player, secret) in Identity.Missing)
                {
                    known = await Ask<SignedIn>(HttpMethod.Post, "tokens", new SignIn(player, secret));
                    if (known.Ok)
                    {
                        Identity.Remember(player, secret, wasMissed: true);
                        return Take(known.Value);
                    }

                    if (known.Error != OnlineError.SignedOut) return known.Error;
                }
            }

            var made = await Ask<NewAccount>(HttpMethod.Post, "accounts", null);
            if (!made.Ok) return made.Error;
            Identity.IsGuest = Place.IsFixed;
            Identity.Remember(made.Value.Player, made.Value.Secret, wasMissed: true);
            (Player, Token) = (made.Value.Player, made.Value.Token);
            return OnlineError.None;
        }
    }

    public async Task<OnlineError> SignInWith(string code)
    {
        // The code would be used up, and he couldn't go on as whom it makes him.
        if (UpdateHub.IsTooOld) return OnlineError.TooOld;
        if (!await Reach()) return OnlineError.NoService;
        var known = await Ask<SignedIn>(HttpMethod.Post, "tokens", new SignIn(Identity!.Player, Identity.Secret, code));
        return known.Ok ? Take(known.Value) : known.Error;
    }

    /// <summary>The service takes this token no more. The next call gets another.</summary>
    public void Forget(string token)
    {
        if (Token == token) Token = "";
    }

    public void SignOut() => (Player, Token) = ("", "");

    /// <summary>Deletes everybody whom this machine remembers there, one after another. Broken off, it can be asked again.</summary>
    public async Task<OnlineError> Forget()
    {
        if (!await Reach()) return OnlineError.NoService;
        while (Identity!.Players is [var (player, secret), ..])
        {
            SignOut();
            var known = await Ask<SignedIn>(HttpMethod.Post, "tokens", new SignIn(player, secret));
            if (known.Ok)
            {
                (Player, Token) = (known.Value.Player, known.Value.Token);
                var deleted = await Ask<Done>(HttpMethod.Delete, "me", null);
                if (!deleted.Ok) return deleted.Error;
            }
            else if (known.Error != OnlineError.SignedOut)
            {
                return known.Error;
            }

            Identity.Forget(player);
        }

        SignOut();
        return OnlineError.None;
    }

    /// <summary>Once, without a player.</summary>
    public async Task<Answer<T>> Ask<T>(HttpMethod method, string path, object? said) => await Send(method, path, said, Read<T>);

    /// <summary>The answer's own date, or why there is none.</summary>
    public async Task<Answer<DateTime>> Date() =>
        await Send<DateTime>(HttpMethod.Get, "check", null, answer => Task.FromResult<Answer<DateTime>>(answer.Headers.Date is { } date ? date.UtcDateTime : OnlineError.NetworkError));

    /// <summary>Done when what was said last is with the service, or after a moment: the program ends right after it.</summary>
    public Task Finish() => Task.WhenAny(Task.WhenAll(_underWay), Task.Delay(FarewellMs));

    public void Dispose() => _http?.Dispose();

    /// <summary>Services listen on IPv4. Where their name has an IPv6 address, too, a firewall may swallow what goes there, and no time would be left for the right one.</summary>
    private async ValueTask<Stream> Connect(SocketsHttpConnectionContext call, CancellationToken end)
    {
        var places = await Dns.GetHostAddressesAsync(call.DnsEndPoint.Host, end);
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(places.OrderBy(static place => place.AddressFamily != AddressFamily.InterNetwork).ToArray(), call.DnsEndPoint.Port, end);
            if (call.InitialRequestMessage.RequestUri?.Scheme == Uri.UriSchemeHttps) Watch(socket);
            _line = new Line(((IPEndPoint)socket.LocalEndPoint!).Address, (IPEndPoint)socket.RemoteEndPoint!);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>
    /// A router that starts anew forgets its lines and tells nobody. One that rests then ends within ten seconds; whoever asked on it would wait in vain. Events have a
    /// watch of their own.
    /// </summary>
    private static void Watch(Socket line)
    {
        try
        {
            line.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            line.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 5);
            line.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 1);
            line.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, 4);
        }
        catch (SocketException)
        {
            // An old system has times of its own.
        }
    }

    /// <summary>Knows whom to ask. Whoever goes to another service is somebody new there.</summary>
    private async Task<bool> Reach()
    {
        if (await Place.Find() is not { } address) return false;
        if (address == Address)
        {
            if (_line is not { HasEnded: true }) return true;
            // Whoever waits for an answer may still get it.
            (_line, Moves) = (null, Moves + 1);
        }
        else
        {
            _http?.Dispose();
            SignOut();
            (Address, Identity) = (address, new ServiceIdentity(address, Seat));
        }

        _http = new HttpClient(Handler()) { BaseAddress = new Uri($"https://{address.Host}:{address.Port}/v1/"), Timeout = TimeSpan.FromSeconds(Patience.Answer), MaxResponseContentBufferSize = LongestAnswer };
        _http.DefaultRequestHeaders.Add(RelayCustoms.Header, $"{RelayCustoms.ShowsKey}");
        return true;
    }

    private async Task<Answer<T>> Signed<T>(HttpMethod method, string path, object? said)
    {
        // What an old game says may do harm there; to leave is always right. A friend's service may well like this game.
        if (!Place.IsFixed && UpdateHub.IsTooOld && method != HttpMethod.Delete) return OnlineError.TooOld;
        for (var again = false; ; again = true)
        {
            var signed = await SignIn();
            if (signed != OnlineError.None) return signed;
            var answer = await Ask<T>(method, path, said);
            // A token lasts an hour; the next one costs the player nothing.
            if (answer.Error != OnlineError.SignedOut || again) return answer;
            Token = "";
        }
    }

    private OnlineError Take(SignedIn known)
    {
        if (known.Secret is { } secret) Identity!.Remember(known.Player, secret);
        (Player, Token) = (known.Player, known.Token);
        return OnlineError.None;
    }

    private async Task<Answer<T>> Send<T>(HttpMethod method, string path, object? said, Func<HttpResponseMessage, Task<Answer<T>>> read)
    {
        if (Clock.RealTime < _restsUntil) return OnlineError.NetworkError;
        if (!await Reach()) return OnlineError.NoService;
        try
        {
            using var request = new HttpRequestMessage(method, path) { Content = said is null ? null : JsonContent.Create(said, said.GetType(), options: Json) };
            if (Token.Length > 0) request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", Token);
            // Not from here: some systems look for the way through a proxy first, and hold up whoever sends until they have found none.
            var (http, identity) = (_http!, Identity);
            var sending = Task.Run(() => http.SendAsync(request));
            _underWay.RemoveAll(static one => one.IsCompleted);
            _underWay.Add(sending);
            using var answer = await sending;
            // The game has gone to another service since. What this one says of the player would be remembered for that.
            if (identity != Identity) return OnlineError.RequestTimedOut;
            if (IsForBrowsers(answer))
            {
                Identity!.ForgetStranger();
                Complain(method, path, "no answer, but a page");
                return OnlineError.NetworkError;
            }

            Identity!.KeepPrint();
            var result = await read(answer);
            if (result.Ok) _trouble = "";
            else Complain(method, path, $"{result.Error}");
            return result;
        }
        catch (TaskCanceledException)
        {
            Place.LookAgain();
            return OnlineError.RequestTimedOut;
        }
        catch (Exception fault) when (fault is HttpRequestException or IOException or JsonException or InvalidOperationException)
        {
            // The last of these is a line that was closed meanwhile, or a page in letters that nobody knows here.
            Complain(method, path, $"no answer, {fault.GetType().Name}");
            // One that waits for the player's yes isn't out of reach.
            if (!Identity!.HasChanged)
            {
                // Whoever says what can't be read, as a version.json with a slip in it, is there all the same.
                if (fault is not JsonException) _restsUntil = Clock.RealTime + Rest;
                Place.LookAgain();
            }

            return OnlineError.NetworkError;
        }
    }

    /// <summary>Until one has logged in to a hotel's network, its page answers for every address.</summary>
    private static bool IsForBrowsers(HttpResponseMessage answer) =>
        answer is { StatusCode: >= HttpStatusCode.MultipleChoices and < HttpStatusCode.BadRequest } or { IsSuccessStatusCode: true, Content.Headers.ContentType.MediaType: "text/html" };

    /// <summary>Each trouble once, until something works again. Neither address nor player stands in the line.</summary>
    private void Complain(HttpMethod method, string path, string why)
    {
        if (why != _trouble) Log.Info($"[Online] {method} {path.Split('/', '?')[0]}: {why}");
        _trouble = why;
    }

    /// <summary>The serializer asks whether a list is there, but not what is in it.</summary>
    private static void RefuseGaps(JsonTypeInfo type)
    {
        if (type.Kind is not (JsonTypeInfoKind.Enumerable or JsonTypeInfoKind.Dictionary)) return;
        type.OnDeserialized = static list =>
        {
            foreach (var one in list is IDictionary named ? named.Values : (IEnumerable)list)
                if (one is null) throw new JsonException("A list has a gap.");
        };
    }

    private static async Task<Answer<T>> Read<T>(HttpResponseMessage answer)
    {
        if (!answer.IsSuccessStatusCode) return await Refusal(answer);
        if (typeof(T) == typeof(Done)) return (Answer<T>)(object)(Answer<Done>)default(Done);
        return await answer.Content.ReadFromJsonAsync<T>(Json) is { } value ? value : OnlineError.ServiceUnavailable;
    }

    /// <summary>A newer service may have names that this game doesn't know.</summary>
    private static async Task<OnlineError> Refusal(HttpResponseMessage answer)
    {
        try
        {
            if (await answer.Content.ReadFromJsonAsync<Refusal>(Json) is { Error: not (OnlineError.None or OnlineError.RequestTimedOut) and var error }) return error;
        }
        catch (JsonException)
        {
            // Somebody else than a service answers there, or a proxy on the way.
        }

        return answer.StatusCode switch
        {
            HttpStatusCode.Unauthorized => OnlineError.SignedOut,
            HttpStatusCode.TooManyRequests => OnlineError.RateLimited,
            _ => OnlineError.ServiceUnavailable,
        };
    }

    /// <summary>The last one that was made to the service, or to a proxy.</summary>
    private sealed record Line(IPAddress From, IPEndPoint To)
    {
        /// <summary>
        /// This machine goes there from another address now: it is in another network, or behind a tunnel. Nobody says so to lines that stood before, and whoever
        /// asked on one would wait in vain.
        /// </summary>
        public bool HasEnded
        {
            get
            {
                try
                {
                    // Nothing is sent for it.
                    using var socket = new Socket(SocketType.Dgram, ProtocolType.Udp);
                    socket.Connect(To);
                    return !((IPEndPoint)socket.LocalEndPoint!).Address.Equals(From);
                }
                catch (SocketException)
                {
                    return true;
                }
            }
        }
    }
}
