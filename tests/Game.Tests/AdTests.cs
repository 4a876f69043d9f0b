namespace Quellor.Game.Tests;

/// <summary>Advertisements of phones, and the gift that needs none.</summary>
public sealed class AdTests : GameTest
{
    private readonly SimulatedAds _phone = new();

    private void Enter(int rank = 12)
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Monetisation.AdsFactory = () => MobileAdsService.Create(_phone, _phone);
        Profile.AddXP(Profile.XpForRank(rank));
        Loop.Start("MainMenu");
    }

    private static bool Says(string title)
    {
        for (var left = 8f; left > 0f; left -= 0.1f)
        {
            if (ConfirmDialog.IsOpen && Scenes.FindAll<LocText>().Any(text => text.Object.Active && text.Text == title)) return true;
            // Something else has opened over the menu first.
            if (!ConfirmDialog.IsOpen && MenuScreen.Top is not (null or MainMenu)) InputDevices.Tap("key/escape");
            Loop.StepFor(0.1f);
        }

        return false;
    }

    private static void Answer(bool yes)
    {
        // What opens by itself takes no tap in its first second.
        Loop.StepFor(1.1f);
        Scenes.FindObject(yes ? "Yes" : "No")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
    }

    private void Agree()
    {
        Enter();
        Assert.True(Says("ARE YOU 18 OR OLDER?"));
        Answer(yes: false);
        Assert.Equal(AgeAnswer.Under18, AgeGate.Answer);
        Assert.True(Says("SHOW ADS?"));
        Answer(yes: true);
        Assert.True(AdOffers.TokenAllowed(out var why), why);
    }

    [Theory]
    [InlineData(SimulatedAds.Step.Works,   1, false)]
    [InlineData(SimulatedAds.Step.Skipped, 0, false)]
    [InlineData(SimulatedAds.Step.Fails,   0, true)]
    [InlineData(SimulatedAds.Step.Silent,  0, true)]
    public void Only_an_ad_that_was_watched_to_its_end_pays_and_one_a_day(SimulatedAds.Step step, int tokens, bool again)
    {
        Agree();
        var before = XpBoost.Tokens;
        Assert.True(AdOffers.TokenReady);
        _phone.Script.Enqueue(step);
        AdOffers.OfferToken();
        Answer(yes: true);
        Loop.StepFor(step == SimulatedAds.Step.Silent ? 181f : 0.5f, 0.1f);
        Assert.True(Says(tokens > 0 ? "1 XP TOKEN ADDED" : "NO TOKEN"));
        Answer(yes: true);
        Assert.Equal((before + tokens, again), (XpBoost.Tokens, AdOffers.TokenReady));
        Assert.Empty(Errors);
    }

    /// <summary>As real ones do, it neither asks nor starts without a network, and once it says nothing at all.</summary>
    private sealed class FarAway(SimulatedAds phone, bool isMute) : IAdKit, IAdConsent
    {
        private bool _isMute = isMute;

        public bool IsUnreachable { get; set; }

        private bool IsOffline => IsUnreachable || Device.Profile.Network == NetworkReach.None;

        public bool MayRequest => phone.MayRequest;

        public bool IsAnswered => phone.IsAnswered;

        public bool OptionsRequired => true;

        public Task<bool> Ask(bool minor) => IsOffline ? Task.FromResult(false) : phone.Ask(minor);

        public Task<bool> ShowOptions() => phone.ShowOptions();

        public Task<bool> Start(bool minor)
        {
            if (!_isMute) return Task.FromResult(!IsOffline);
            _isMute = false;
            return new TaskCompletionSource<bool>().Task;
        }

        public Task<bool> Load(bool minor) => phone.Load(minor);

        public Task<AdResult> Show() => phone.Show();
    }

    private static void Enter(FarAway phone)
    {
        Monetisation.AdsFactory = () => MobileAdsService.Create(phone, phone);
        AgeGate.Set(AgeAnswer.Adult);
        Profile.AddXP(Profile.XpForRank(12));
        Loop.Start("MainMenu");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Ads_that_couldnt_start_do_so_once_there_is_a_network(bool isMute)
    {
        Device.Profile = DeviceProfile.SimulatedPhone with { Network = isMute ? NetworkReach.Local : NetworkReach.None };
        Preferences.Set("quellor.ads.simulated.agreed", 1);
        Enter(new FarAway(_phone, isMute));
        Loop.StepFor(20f, 0.1f);
        Assert.False(AdOffers.TokenReady);
        Device.Profile = Device.Profile with { Network = NetworkReach.Local };
        Loop.StepFor(60f, 0.1f);
        Assert.True(AdOffers.TokenReady);
    }

    /// <summary>What else the menu has to tell comes meanwhile, also when only whoever asks is out of reach.</summary>
    [Theory]
    [InlineData(NetworkReach.None)]
    [InlineData(NetworkReach.Local)]
    public void The_question_about_ads_that_cant_be_asked_holds_up_nothing(NetworkReach reach)
    {
        Device.Profile = DeviceProfile.SimulatedPhone with { Network = reach };
        var phone = new FarAway(_phone, isMute: false) { IsUnreachable = true };
        Enter(phone);
        var told = false;
        HubPopups.Add(99, () => !told, () => told = true, must: true);
        for (var left = 10; left > 0; left--)
        {
            Loop.StepFor(1f, 0.1f);
            if (MenuScreen.Top is not (null or MainMenu)) InputDevices.Tap("key/escape");
        }

        Assert.True(told);
        Device.Profile = Device.Profile with { Network = NetworkReach.Local };
        phone.IsUnreachable = false;
        Loop.StepFor(60f, 0.1f);
        Assert.True(Says("SHOW ADS?"));
    }

    /// <summary>It has closed without a word to the game, and he plays.</summary>
    [Fact]
    public void Word_of_an_ad_that_comes_late_opens_over_no_fight()
    {
        Agree();
        _phone.Script.Enqueue(SimulatedAds.Step.Silent);
        AdOffers.OfferToken();
        Answer(yes: true);
        Loop.StepFor(170f, 0.1f);
        Assert.True(AdOffers.Busy);
        Scenes.LoadNow("Zirodidez");
        for (var left = 150; left > 0; left--)
        {
            Loop.StepFor(0.1f);
            Assert.False(ConfirmDialog.IsOpen);
        }

        Assert.False(AdOffers.Busy);
    }

    [Fact]
    public void What_doesnt_load_is_tried_again_and_who_declines_is_left_alone()
    {
        _phone.Script.Enqueue(SimulatedAds.Step.Fails);
        _phone.Script.Enqueue(SimulatedAds.Step.Silent);
        Agree();
        Assert.False(AdOffers.TokenReady);
        Loop.StepFor(60f, 0.1f);
        Assert.False(AdOffers.TokenReady);
        Loop.StepFor(20f, 0.1f);
        Assert.True(AdOffers.TokenReady);
        Monetisation.Ads.ShowPrivacyOptions();
        Assert.True(Says("SHOW ADS?"));
        Answer(yes: false);
        Assert.False(AdOffers.TokenReady);
        AdOffers.OfferToken();
        Assert.False(ConfirmDialog.IsOpen);
    }

    [Fact]
    public void A_question_that_was_left_open_waits_for_the_menu()
    {
        AgeGate.Set(AgeAnswer.Adult);
        Device.Profile = DeviceProfile.SimulatedPhone;
        Monetisation.AdsFactory = () => MobileAdsService.Create(_phone, _phone);
        Loop.Start(BootSplash.FirstScene);
        do
        {
            Assert.False(ConfirmDialog.IsOpen);
            Loop.StepFor(0.1f);
        }
        while (BootSplash.Showing);
        Assert.True(Says("SHOW ADS?"));
    }

    [Fact]
    public void A_desktop_asks_nothing_and_logs_nothing()
    {
        List<string> lines = [];
        Log.Written += Note;
        Loop.Start("MainMenu");
        Loop.StepFor(5f, 0.1f);
        Log.Written -= Note;
        Assert.False(ConfirmDialog.IsOpen);
        Assert.DoesNotContain(lines, static line => line.Contains("ads", StringComparison.OrdinalIgnoreCase) || line.Contains("Monetisation", StringComparison.Ordinal));

        void Note(LogLevel level, string line) => lines.Add(line);
    }

    [Fact]
    public void Rank_25_brings_two_tokens_once()
    {
        Profile.AddXP(Profile.XpForRank(24));
        Loop.Start("MainMenu");
        Loop.StepFor(3f, 0.1f);
        Profile.AddXP(Profile.XpForRank(25) - Profile.XP);
        var before = XpBoost.Tokens;
        Assert.True(Says("RANK 25 - GREAT JOB, SOLDIER!"));
        Answer(yes: true);
        Loop.StepFor(5f, 0.1f);
        Assert.Equal(before + Rank25Gift.Tokens, XpBoost.Tokens);
        Assert.Equal((0, 1, 2), (Rank25Gift.Observe(0, 30), Rank25Gift.Observe(0, 3), Rank25Gift.Observe(2, 30)));
    }
}
