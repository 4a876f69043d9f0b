namespace Quellor;

/// <summary>
/// Partners of an online match talk to each other. Voices travel with the match itself, from player to player. The microphone is open only while the player
/// wants it, and each map begins without it; who talks is known from the link, never from what he says.
/// </summary>
public sealed partial class VoiceChat : Component
{
    internal const string BlockedKey = "quellor.voice.blocked";

    /// <summary>Seconds for which a microphone that can't be had is told of.</summary>
    private const double Complains = 6;

    /// <summary>Seconds in which one can read that the partner speaks. A warning may take the words away before.</summary>
    private const float Readable = 2f;

    public static readonly Option<float> Loudness = new("quellor.voice.volume", VoiceRules.DefaultVolume, 0f, 1f);

    private static readonly Option<bool> RulesAccepted = new("quellor.voice.rulesOk", false);

    private static readonly Announcement<VoicePacket> ToHost = new(SendTo.Host, static packet => _inst.Live()?.Hear(packet), Delivery.Unreliable, "quellor.voice.up", anywhere: true);
    private static readonly Announcement<VoicePacket> ToGuests = new(SendTo.Clients, static packet => _inst.Live()?.Hear(packet), Delivery.Unreliable, "quellor.voice.down", anywhere: true);

    private static VoiceChat? _inst;

    private readonly float[] _heard = new float[VoiceSender.Frame];
    private readonly HashSet<string> _muted = [];
    private List<string> _blocked = [];
    private VoiceSender? _sender;
    private VoiceStream _partner = null!;
    private string _room = "", _partnerId = "";
    private ushort _number;
    private double _missingUntil;
    private int _refusals;

    /// <summary>The message that tells of the partner, while it waits for its turn. In a fight it may never have one.</summary>
    private int _newsOfPartner;

    private Action<ReadOnlyMemory<byte>> _send = null!;
    private bool _away, _knowsOfPartner;

    /// <summary>The player wants to be heard. Coming back from another app he is, in another room or on another map not before he says so again.</summary>
    private bool _wanted;

    /// <summary>Whom he speaks to, or has spoken to last; empty until somebody is there.</summary>
    private string _speaksTo = "";

    public static VoiceChat I => _inst.Live() ?? (_inst = Services.Create<VoiceChat>());

    public static VoiceAvail Avail => NetSession.I.Live()?.Kind switch
    {
        SessionKind.OnlineHost or SessionKind.OnlineClient => VoiceAvail.Online,
        SessionKind.LanHost or SessionKind.LanClient => VoiceAvail.NeedsOnline,
        _ => VoiceAvail.None,
    };

    /// <summary>As the link knows him. Whoever has left is still meant until another one comes or the room changes: else nobody could block who is rude and goes at once.</summary>
    public static string PartnerId => PartnerNow is { Length: > 0 } partner ? partner : _inst.Live()?._partnerId ?? "";

    private static string PartnerNow => NetSession.I.Live()?.PartnerPlayer ?? "";

    /// <summary>The microphone is open, and the partner hears what is said.</summary>
    public bool MicOn => _sender is not null;

    /// <summary>How loud the partner hears him, 0 to 1.</summary>
    public float SelfLevel => _sender is { } sender ? VoiceRules.Level(sender.Loudness) : 0f;

    public bool SelfTalking => _sender is { Speaks: true };

    public bool PartnerTalking => _partner.Sounds && !VoiceRules.IncomingMuted(Loudness);

    public bool PartnerMuted => _muted.Contains(PartnerId);

    public bool PartnerBlocked => IsBlocked(PartnerId);

    /// <summary>The player doesn't want to hear the partner.</summary>
    private bool IsSilenced => VoiceRules.IncomingMuted(Loudness) || PartnerMuted || PartnerBlocked;

    /// <summary>Also those who are blocked as friends. Who is both counts once.</summary>
    public int BlockedCount => _blocked.Union(SocialFriends.I.Blocked.Select(static one => one.PlayerId)).Count();

    public string Note => Avail switch
    {
        VoiceAvail.NeedsOnline => "VOICE NEEDS ONLINE CO-OP",
        VoiceAvail.Online when Clock.RealTime < _missingUntil => MissingWord,
        _ => "",
    };

    /// <summary>A phone that has refused twice asks its owner no more.</summary>
    private string MissingWord => !Device.IsMobile ? "NO MIC FOUND" : _refusals > 1 ? "ALLOW THE MIC IN PHONE SETTINGS" : "NO MIC PERMISSION";

    /// <summary>Nobody who is blocked as a friend is heard here, either.</summary>
    public bool IsBlocked(string player) => player.Length > 0 && (_blocked.Contains(player) || SocialFriends.I.IsBlocked(player));

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot() => _ = I;

    protected override void OnCreated()
    {
        (_partner, _send) = (new VoiceStream(), Send);
        ReadBlocked();
    }

    protected override void OnEnabled() => Scenes.Loaded += BeginQuietly;

    protected override void OnDisabled() => Scenes.Loaded -= BeginQuietly;

    protected override void OnUpdate()
    {
        var room = Avail == VoiceAvail.Online ? NetSession.I!.OnlineRoomId : "";
        if (room != _room)
        {
            (_room, _partnerId, _knowsOfPartner, _wanted) = (room, "", false, false);
            _muted.Clear();
            _partner.Silence();
        }

        if (_newsOfPartner > 0 && !HudCentre.Covered && HudCentre.ShownFor(_newsOfPartner) >= Readable) (_knowsOfPartner, _newsOfPartner) = (true, 0);
        if (Avail != VoiceAvail.Online) CloseMic();
        if (PartnerNow is { Length: > 0 } partner)
        {
            _partnerId = partner;
            if ((_wanted || MicOn) && partner != _speaksTo) SpeakTo(partner);
        }

        _partner.Volume = _away || AudioFocusPause.Held ? 0f : Loudness;
        if (_sender is not null) Listen(_sender);
    }

    protected override void OnPause(bool paused)
    {
        _away = paused;
        if (paused) CloseMic();
        else if (_wanted && Avail == VoiceAvail.Online) OpenMic();
    }

    protected override void OnFocus(bool focused)
    {
        if (Device.IsMobile) OnPause(!focused);
    }

    protected override void OnQuit() => CloseMic();

    protected override void OnDestroyed()
    {
        CloseMic();
        _partner.Dispose();
    }

    private void BeginQuietly(Scene scene)
    {
        (_wanted, _newsOfPartner) = (false, 0);
        CloseMic();
    }

    /// <summary>Whoever comes in another one's place mustn't overhear what is meant for that one. Who spoke up alone has reckoned with him.</summary>
    private void SpeakTo(string partner)
    {
        if (_speaksTo.Length > 0) StopSpeaking();
        _speaksTo = partner;
    }

    private void StopSpeaking()
    {
        _wanted = false;
        CloseMic();
    }

    private void OpenMic()
    {
        if (_sender is not null) return;
        if (!_wanted) _speaksTo = "";
        _wanted = Microphone.Device?.Open() == true;
        if (_wanted) (_sender, _missingUntil) = (new VoiceSender(), 0);
        else (_refusals, _missingUntil) = (_refusals + 1, Clock.RealTime + Complains);
    }

    private void CloseMic()
    {
        if (_sender is null) return;
        _sender = null;
        Microphone.Device?.Close();
    }

    private void Listen(VoiceSender sender)
    {
        int count;
        while ((count = Microphone.Device?.Read(_heard) ?? -1) > 0) sender.Take(_heard.AsSpan(0, count), Mixer.Lately, _send);
        if (count == 0) return;
        // Somebody has pulled it out.
        _wanted = false;
        CloseMic();
        _missingUntil = Clock.RealTime + Complains;
    }

    private void Send(ReadOnlyMemory<byte> sound)
    {
        var packet = new VoicePacket(_number++, sound);
        if (!Net.IsServer) ToHost.Send(packet);
        else if (Net.HasRemotePeers) ToGuests.Send(packet);
    }

    private void Hear(in VoicePacket packet)
    {
        if (Avail != VoiceAvail.Online || _away || IsSilenced) return;
        if (RulesAccepted) _partner.Put(packet.Number, packet.Sound.Span);
        else TellOfPartner();
    }

    /// <summary>A stranger's voice sounds only once the player has read how people talk here. That somebody speaks is said until it could be read once in each room.</summary>
    private void TellOfPartner()
    {
        if (_knowsOfPartner || PlayerHud.Local.Live() is not { } hud || HudCentre.Live(_newsOfPartner)) return;
        _newsOfPartner = hud.ShowNotice("Your partner is talking - press MIC in the pause menu to listen", () => RulesAccepted || IsSilenced || !GameSession.CoopRunning);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
