/*
 * Holds and draws the state of one challenge slot. ChallengeHud.Apply writes the new state and its
 * times into the row, RefreshAll decides which row is hot and calls Refresh for texts, colours and
 * the bar, and Arrange sets Place. Tick then does what changes with time: fading, pulse, position
 * and the frenzy timer. A row exists and takes in state before there is a display, but Build must
 * have run before Refresh or Tick.
 */
namespace Quellor;

// One challenge: its name and worth above a bar that fills.
public sealed partial class ChallengeHud
{
    private static readonly Color IdleBar = new(0.93f, 0.92f, 0.88f, 0.55f), IdleCount = UiKit.Ink.WithAlpha(0.8f);

    private sealed class Row
    {
        public ChallengeUpdate Shown;
        /// <summary>
        /// At most one row has it: RefreshAll gives it to the active one with the greatest Share
        /// above 0, and must do so before Refresh, which colours by it.
        /// </summary>
        public bool Hot;

        /// <summary>Seconds since its state changed.</summary>
        public float Age;

        /// <summary>
        /// Set by Respond to between 0.6 and 1.4, and falls by 3 a second. Tick makes the row
        /// larger by 0.08 of it, so 1.4 starts at a scale of 1.112 and is gone after about half a
        /// second.
        /// </summary>
        public float Pulse;
        /// <summary>
        /// In unscaled time. Decides in RefreshAll which row is hot when both have the same Share.
        /// </summary>
        public float LastStep;

        /// <summary>When the last kill of a frenzy was made, in game time.</summary>
        public float ChainAt = -99f;

        /// <summary>From the top.</summary>
        public int Place;

        /// <summary>
        /// Null until Build, which is why Fades and Clear ask whether the group exists.
        /// </summary>
        private UiRect _rect = null!;
        private CanvasGroup _group = null!;
        private UiText _label = null!, _reward = null!, _count = null!;
        private UiImage _fill = null!, _timer = null!;
        private float _barWidth;

        /// <summary>
        /// A row that was told nothing has a goal of 0, hence the Max. Progress beyond the goal
        /// gives more than 1, which Refresh clamps for the bar.
        /// </summary>
        public float Share => (float)Shown.progress / Math.Max(1, Shown.goal);

        /// <summary>How visible it is meant to be.</summary>
        public float Wanted => Shown.state switch
        {
            ChallengeState.Active => 1f,
            ChallengeState.Complete => Age < CompleteHold ? 1f : 0f,
            ChallengeState.Failed => Age < FailedHold ? FailedAlpha : 0f,
            _ => 0f,
        };

        /// <summary>On its way out.</summary>
        public bool Fades => Wanted <= 0f && _group.Exists() && _group.Alpha > 0.01f;

        /// <summary>Whoever has more stands above; below 0 it needs no place.</summary>
        public int Rank => Wanted <= 0f ? Fades ? 0 : -1 : Shown.state switch { ChallengeState.Complete => 3, ChallengeState.Active => Hot ? 2 : 1, _ => 0 };

        /// <summary>
        /// With label 21 and count 16 the line is 28 high, the count takes 54.4 in width, the bar's
        /// middle lies 39 below the top, and 270 - 54.4 - 8 = 207.6 is left for the bar.
        /// </summary>
        public void Build(UiRect panel, int number, int label, int count, float height)
        {
            var (corner, right, middle) = (Vector2.UnitY, Vector2.One, new Vector2(0f, 0.5f));
            var (line, countWidth) = (label + 7f, count * 3.4f);
            var barY = -(line + 3f + count * 0.5f);
            _barWidth = Width - countWidth - 8f;
            _rect = UiKit.Rect("Row" + Numbers.Of(number), panel, corner, corner, Vector2.Zero, new(Width, height));
            _group = _rect.Object.Add<CanvasGroup>();
            (_group.Alpha, _group.BlocksPointer) = (0f, false);
            _label = UiKit.Text("Label", _rect, corner, corner, Vector2.Zero, new(Width, line), label, TextAlign.TopLeft, UiKit.Ink, bold: true);
            MenuSkin.OneLine(_label);
            _reward = UiKit.Text("Reward", _rect, right, right, Vector2.Zero, new(130f, line), label, TextAlign.TopRight, UiKit.Ink, bold: true);
            var back = UiKit.Image("BarBack", _rect, corner, middle, new(0f, barY), new(_barWidth, BarHeight), Color.White.WithAlpha(0.15f), UiKit.White).Rect;
            _fill = UiKit.Image("Bar", back, middle, middle, Vector2.Zero, new(0f, BarHeight), UiKit.Accent, UiKit.White);
            _count = UiKit.Text("Count", _rect, right, new(1f, 0.5f), new(0f, barY), new(countWidth, count + 6f), count, TextAlign.Right, UiKit.Dim, bold: true);
            _timer = UiKit.Image("Timer", _rect, corner, middle, new(0f, barY - 7f), new(0f, TimerHeight), UiKit.Danger, UiKit.White);
            _timer.Enabled = false;
        }

        public void Clear()
        {
            (Shown, ChainAt, Hot, Pulse) = (default, -99f, false, 0f);
            if (_group.Exists()) _group.Alpha = 0f;
        }

        public void Refresh()
        {
            if (Shown.kind == ChallengeKind.None) return;
            var tier = ChallengeRules.Tier(Shown.reward);
            var money = "$" + Numbers.Sum(Shown.reward);
            // Complete fills the bar whatever the progress says, while Failed leaves it where the
            // squad got to.
            var (label, bar, count, countInk, share) = Shown.state switch
            {
                ChallengeState.Failed => (UiKit.Dim, UiKit.Danger, "FAILED", UiKit.Danger, Share),
                ChallengeState.Complete => (UiKit.Ok, UiKit.Ok, "DONE", UiKit.Ok, 1f),
                _ => (Hot ? UiKit.Accent : UiKit.Ink, Hot ? UiKit.Accent : IdleBar, $"{Numbers.Of(Shown.progress)}/{Numbers.Of(Shown.goal)}", Hot ? UiKit.Ink : IdleCount, Share),
            };
            (_label.Text, _label.Color) = (ChallengeRules.Label(Shown.kind), label);
            _reward.Text = Shown.state == ChallengeState.Complete ? "+" + money : tier > 1 ? $"<color=#FFB840>x{Numbers.Of(tier)}</color>  {money}" : money;
            // The label gets what the reward leaves free, so the reward's text must be set first:
            // one 80 wide leaves 270 - 80 - 10 = 180.
            _label.Rect.SizeDelta = _label.Rect.SizeDelta with { X = Width - _reward.PreferredWidth - RewardGap };
            _reward.Color = Shown.state == ChallengeState.Active ? UiKit.Ink : label;
            (_count.Text, _count.Color, _fill.Color) = (count, countInk, bar);
            _fill.Rect.SizeDelta = new Vector2(_barWidth * Maths.Clamp01(share), BarHeight);
        }

        public void Tick(float delta, float height)
        {
            // Comes first because Wanted depends on Age. A finished row stays for 4 s and then
            // fades at 2 a second, so it is gone half a second later.
            Age += delta;
            _group.Alpha = Maths.MoveTowards(_group.Alpha, Wanted, (Wanted > _group.Alpha ? Rise : Fall) * delta);
            Pulse = Maths.MoveTowards(Pulse, 0f, 3f * delta);
            (_rect.Position, _rect.Scale) = (new Vector2(0f, -height * Place), new Vector2(1f + 0.08f * Pulse));
            // Share of the 3 s chain that remains: 1.5 s after the last kill it is 0.5, and the
            // timer is half as long as the bar. A ChainAt of -99 lies so far back that it clamps
            // to 0 and hides the timer.
            var left = Shown is { kind: ChallengeKind.Frenzy, state: ChallengeState.Active, progress: > 0 } ? Maths.Clamp01(1f - (Clock.Time - ChainAt) / ChallengeRules.ChainSeconds) : 0f;
            _timer.Enabled = left > 0f;
            if (left <= 0f) return;
            _timer.Rect.SizeDelta = new Vector2(left * _barWidth, TimerHeight);
            _timer.Color = Color.Lerp(UiKit.Danger, UiKit.Accent, left);
        }
    }
}
