/*
 * Plays a whole match by feeding keys and steering a scripted player, and collects pictures of it
 * on sheets of nine. Play goes through three stretches: the menu until a player or a loading
 * screen appears, the match in steps of a tenth of a second, and eighteen pictures of the end.
 * Take adds a picture to the current strip and says when the sheet is full; Sheet then lays it
 * out, and Play yields its number. A full strip has to go through Sheet before the next Take, or
 * it grows past nine.
 */
namespace Quellor.Content;

/// <summary>
/// The first half hour of somebody new, with his own mouse and keys: the menu, the first lesson, waves, the shop in the breaks, and the end.
/// A picture every few seconds, nine on a sheet.
/// </summary>
public sealed class FirstEvening : Shot
{
    /// <summary>
    /// Longest counts only the steps of the match loop; the seconds spent at the shelf and in Hold
    /// come on top.
    /// </summary>
    private const float Every = 7f, Longest = 1_800f;
    private const int OnSheet = 9;

    /// <summary>
    /// Null between two sheets, and made by the next Take.
    /// </summary>
    private Filmstrip? _strip;
    private int _taken, _sheet;
    private float _nextPicture;

    public override string Name => "first-evening";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start();
        Run(3f);
        // He is greeted, then plays, then takes the map that is offered.
        for (var looks = 0; looks < 12 && !LoadingScreen.Visible && PlayerCombat.Local.Live() is null; looks++)
        {
            if (Take("menu")) yield return Sheet();
            // Enter goes in on every second look, so each press is followed by two pictures before
            // the next one.
            if (looks % 2 == 1) Hold("key/enter", 0.05f);
            Run(1f);
        }

        Newcomer? hand = null;
        for (var time = 0f; time < Longest && GameSession.I.Live() is not { IsGameOver: true }; time += 0.1f)
        {
            Run(0.1f);
            // Nothing is pictured either until the player has a weapon slot and the intro is over.
            if (PlayerCombat.Local.Live() is not { slots.Count: > 0 } player || CinematicDirector.IntroPlaying) continue;
            if (!hand.Exists()) hand = player.Object.Add<Newcomer>();
            var director = WaveDirector.I!;
            if (director.Phase == WavePhase.Intermission && hand.AtShop)
            {
                var shelf = Interactable.All.Find(static one => one is Armory { kind: ArmoryKind.Weapons })!.Transform.Position;
                player.motor!.SetLook(Look.YawOf(shelf - player.Transform.Position), 0f);
                Run(0.2f);
                // F is held to open the shop. The other keys are left out while no menu has hands,
                // so a stray Enter does not reach the match.
                foreach (var key in (string[])["key/f", "key/enter", "key/enter", "key/escape", "key/escape"])
                {
                    if (key != "key/f" && !MenuScreen.HasHands) continue;
                    Hold(key, key == "key/f" ? 0.6f : 0.05f);
                    Run(0.5f);
                    if (Take($"{director.CurrentWave} {key[4..]}")) yield return Sheet();
                }

                // Makes AtShop false for this wave, and Decide sends him back to his old post.
                hand.HasShopped = director.CurrentWave;
            }
            else if (director.Phase == WavePhase.Intermission && hand.HasShopped == director.CurrentWave && director.IntermissionTimeLeft > 6f && Clock.Time % 3f < 0.1f)
            {
                Hold("key/enter", 0.05f);
            }

            if (Clock.Time < _nextPicture) continue;
            _nextPicture = Clock.Time + Every;
            if (Take(FormattableString.Invariant($"{director.CurrentWave} {director.Phase} {time:0}"))) yield return Sheet();
        }

        // Eighteen pictures in a row pass two multiples of nine, so what the match left on the
        // strip is shown as well.
        for (var i = 0; i < 2 * OnSheet; i++)
        {
            Run(1.5f);
            if (Take("end")) yield return Sheet();
        }
    }

    /// <summary>True when a sheet is full.</summary>
    private bool Take(string caption)
    {
        if (_strip is null)
        {
            // The last sheet stays up until here, so that it can be seen after the yield; left any
            // longer, it would be in the new pictures.
            Scenes.FindObject("Filmstrip")?.DestroyNow();
            _strip = new Filmstrip();
        }

        _strip.Take(caption);
        return ++_taken % OnSheet == 0;
    }

    private string Sheet()
    {
        _strip!.Show();
        _strip = null;
        return $"{++_sheet:00}";
    }

    private static void Hold(string key, float seconds)
    {
        InputDevices.Feed(key, 1f);
        Run(seconds);
        InputDevices.Feed(key, 0f);
        Run(0.05f);
    }

    /// <summary>Slow to notice, unsure with the mouse, and off to the shop as soon as it is quiet.</summary>
    private sealed class Newcomer : ScriptedPlayer
    {
        private Vector3 _home;

        public int HasShopped { get; set; } = -1;

        public bool AtShop => HasShopped != WaveDirector.I!.CurrentWave && ShopFor(ArmoryKind.Weapons) is { } shop && (shop - Transform.Position).Flat().Length() < 1.6f;

        protected override void OnCreated()
        {
            base.OnCreated();
            (_home, Reaction, Error, TurnRate) = (Post, 0.6f, 1.4f, 180f);
        }

        protected override void Decide()
        {
            UsesSights = TargetIsFar;
            Post = WaveDirector.I!.Phase == WavePhase.Intermission && HasShopped != WaveDirector.I.CurrentWave && ShopFor(ArmoryKind.Weapons) is { } shop ? shop : _home;
        }
    }
}
