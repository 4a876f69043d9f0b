/*
 * Collects earned experience and plays it back as a bar that fills from the old standing to the
 * new one. The first Earn works out where the player was before; later ones only add to the sum
 * until the bar has gone again. During a wave the sum waits unseen, and Tick brings the bar up
 * once the wave is over. Then it fills rank by rank, holds, fades, and returns to its idle state.
 */
namespace Quellor;

public sealed partial class PromotionHud
{
    /// <summary>Earned before there was a display.</summary>
    private int _early;

    private void Earn(int amount)
    {
        if (_root.Exists()) _bar.Earn(amount);
        else _early += amount;
    }

    /// <summary>
    /// The way to the next rank, at the lower edge. What is earned in a wave adds up, and is shown when it is over.
    /// </summary>
    private sealed class XpBar
    {
        private const float Width = 560f, Height = 34f, LeastY = 60f;
        private const float HoldSeconds = 4.5f, ChipSeconds = 4.2f;

        private static readonly Vector2 Foot = new(0.5f, 0f), Middle = new(0.5f);
        private static readonly Color ChipInk = new(1f, 0.78f, 0.32f);

        private readonly UiRect _root;
        private readonly CanvasGroup _group;
        private readonly UiImage _fill, _head, _flash;
        private readonly UiText _rank, _chip;
        /// <summary>
        /// _shown is the filled share of _rankShown, from 0 to 1; below 0 the bar is idle and the
        /// next Earn begins a new sum.
        /// </summary>
        private float _shown = -1f, _hold, _flashing, _pop, _chipAge;
        private int _rankShown, _rankSaid, _earned, _earnedSaid;
        private bool _hasCome;

        public XpBar(UiRect hud)
        {
            _root = UiKit.Rect("XpBar", hud, Foot, Foot, new(0f, LeastY), new(Width, Height));
            _group = _root.Object.Add<CanvasGroup>();
            (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
            var track = UiKit.Image("Bg", _root, Foot, Middle, new(0f, 4f), new(Width, 5f), Color.Black.WithAlpha(0.55f), UiKit.White);
            MenuSkin.Outline(track.Rect, Color.White.WithAlpha(0.18f), 1f);
            _fill = UiKit.Image("Fill", track.Rect, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(Width, 5f), UiTheme.Accent, UiKit.White);
            _flash = UiKit.Image("Flash", _root, Foot, Middle, new(0f, 4f), new(Width + 60f, 26f), Color.Clear, HudArt.CentreBand);
            _head = UiKit.Image("Head", _fill.Rect, new(1f, 0.5f), Middle, Vector2.Zero, new(22f), Color.Clear, UiKit.SoftDot);
            _rank = UiKit.Text("Rank", _root, Vector2.Zero, Vector2.Zero, new(0f, 10f), new(240f, 24f), 17, TextAlign.BottomLeft, UiKit.Ink, bold: true);
            _chip = UiKit.Text("Chip", _root, Vector2.UnitX, Vector2.UnitX, new(0f, 9f), new(220f, 28f), 22, TextAlign.BottomRight, UiTheme.Accent, bold: true);
            UiTheme.Apply(_root, hud: true);
        }

        /// <param name="amount">Already in the profile.</param>
        public void Earn(int amount)
        {
            if (amount < 1) return;
            if (_shown < 0f)
            {
                // It starts from where the player stood.
                var before = Math.Max(Profile.XP - amount, 0);
                // Rank and share both come from the earlier total: with 1200 in the profile after
                // earning 200, the bar starts where 1000 stood.
                _rankShown = Profile.LevelFor(before);
                (_shown, _earned, _hasCome) = (Profile.ProgressAt(before, _rankShown), 0, false);
            }

            _earned += amount;
            // Outside a wave each amount comes at once and renews the holding time, so a visible
            // bar stays for another 4.5 seconds.
            if (!HudWave.Active) Come();
        }

        public void Tick(PlayerHud hud, float delta)
        {
            if (_shown < 0f) return;
            if (!_hasCome && !HudWave.Active) Come();
            (_hold, _chipAge) = (_hold - delta, _chipAge + delta);
            _group.Alpha = Maths.MoveTowards(_group.Alpha, _hold > 0f ? 1f : 0f, (_hold > 0f ? 6f : 2f) * delta);
            // At zero alpha there are two cases: a bar that hasn't come yet keeps its sum for the
            // end of the wave, one that has come and faded goes idle.
            if (_group.Alpha > 0f)
            {
                var (at, scale) = hud.PlaceAtFoot(Width, LeastY, Height);
                (_root.Position, _root.Scale) = (at, new Vector2(scale));
                Fill(delta);
            }
            else if (_hasCome) _shown = -1f;
        }

        /// <summary>
        /// Drops the sum as well, since an Earn after this finds the bar idle and starts from 0.
        /// </summary>
        public void Hide() => (_group.Alpha, _shown) = (0f, -1f);

        public void Destroy()
        {
            if (_root.Exists()) _root.Object.Destroy();
        }

        private void Come() => (_hasCome, _hold, _pop, _chipAge) = (true, HoldSeconds, 1f, 0f);

        /// <summary>Through every rank on the way.</summary>
        private void Fill(float delta)
        {
            var level = Profile.Level;
            // While ranks are missing it aims at the full bar, then at the real progress. From
            // rank 3 to 5 it fills twice, flashing and emptying each time, before it stops within
            // 5.
            var target = _rankShown < level ? 1f : Profile.RankProgress;
            // Slows down with the distance, 1.75 a second at half a bar, but from a tenth on keeps
            // to 0.35 so that it arrives.
            _shown = Maths.MoveTowards(_shown, target, Math.Max(3.5f * MathF.Abs(target - _shown), 0.35f) * delta);
            if (_rankShown < level && _shown >= 0.999f) (_rankShown, _shown, _flashing) = (_rankShown + 1, 0f, 1f);
            _fill.Rect.SizeDelta = new Vector2(Width * _shown, 5f);
            _head.Color = new Color(1f, 0.95f, 0.8f, MathF.Abs(target - _shown) > 0.002f ? 0.9f : 0.25f);
            _flashing = Maths.MoveTowards(_flashing, 0f, 2.2f * delta);
            _flash.Color = new Color(1f, 0.9f, 0.6f, 0.9f * _flashing);
            _pop = Maths.MoveTowards(_pop, 0f, 4f * delta);
            _chip.Rect.Scale = new Vector2(1f + 0.35f * _pop * _pop);
            // Opaque until 3.7 seconds and gone at 4.2, shortly before the bar itself begins to
            // fade.
            _chip.Color = ChipInk.WithAlpha(Maths.Clamp01(2f * (ChipSeconds - _chipAge)));
            // Writes the text and remembers the rank in one step; the assignment inside is what
            // stops it from being built again next frame.
            if (_rankSaid != _rankShown) _rank.Text = $"{Profile.RankShort(_rankSaid = _rankShown)}  <color=#FFFFFF99>{_rankShown}</color>";
            if (_earnedSaid != _earned) _chip.Text = $"+{_earnedSaid = _earned} XP";
        }
    }
}
