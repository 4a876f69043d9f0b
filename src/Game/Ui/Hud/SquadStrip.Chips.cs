/*
 * Draws one member of the squad row: a plate tinted by state, a face or initial on it, and a
 * label. While the row is visible, SquadStrip calls Style when the font changes, then Show for the
 * chips that have a mate, then Place for all chips. Show has to come first: it stores the mate,
 * measures the label with and without the name, and returns the width by which SquadStrip decides
 * whether names fit. Place then puts up one of the two texts and returns the room it took, which
 * tells where the next chip starts.
 */
namespace Quellor;

public sealed partial class SquadStrip
{
    /// <summary>One mate: a square plate with his face, and his name beside it. Texts are made anew only when they say something else.</summary>
    private sealed class Chip
    {
        /// <summary>Steps in which letters of the badly hurt change their red.</summary>
        private const int PulseSteps = 12;

        /// <summary>The part of a portrait that can still be told from others when it is so small.</summary>
        private static readonly Rect Head = new(0.14f, 0.28f, 0.66f, 0.66f);

        /// <summary>Share of health or armour that a hit has to take before his face lights up, and how fast that fades, a second.</summary>
        private const float Scratch = 0.004f, FlashFades = 4f;

        private static readonly Color Grey = new(0.55f, 0.56f, 0.56f), Calm = new(0.62f, 0.68f, 0.76f), Helped = new(0.55f, 0.85f, 0.6f), Cross = new(0.85f, 0.2f, 0.15f, 0.95f), Talk = new(0.4f, 0.95f, 0.45f);
        /// <summary>
        /// Opening tags that run from UiKit.Danger at step 0 to the second colour at step 11;
        /// dividing by PulseSteps - 1 lets the last step reach it fully. Tint picks from these by
        /// its pulse, so both have to count with PulseSteps.
        /// </summary>
        private static readonly string[] Reds = [.. Enumerable.Range(0, PulseSteps).Select(step => Tag(Color.Lerp(UiKit.Danger, new Color(1f, 0.55f, 0.5f), step / (PulseSteps - 1f))))];
        private static readonly string Blue = Tag(new Color(0.45f, 0.7f, 1f));

        private readonly UiRect _root;
        private readonly UiImage _plate, _flash, _crossA, _crossB, _underline, _talk;
        private readonly UiRawImage _face;
        private readonly UiText _initial;
        private readonly LocText _label;

        private (string Name, ChipState State, int Seconds, string Language) _said;
        /// <summary>
        /// The string that Tint built last, with the numbers it was built from; _tintedFrom keeps
        /// its plain text. It is used again only while all of these still match.
        /// </summary>
        private (string Text, int Red, int Blue, int Pulse) _tinted;
        private string _named = "", _bare = "", _tintedFrom = "";
        private float _namedWidth, _bareWidth, _light;
        private Mate _mate;

        public Chip(UiRect row, int index, float font)
        {
            _root = UiKit.Rect("Chip" + Numbers.Of(index), row, TopLeft, TopLeft, Vector2.Zero, new Vector2(26f));
            _plate = UiKit.Image("Plate", _root, TopLeft, TopLeft, Vector2.Zero, new Vector2(26f), UiKit.Ink, HudArt.KeyPlate);
            (_plate.Mode, _plate.Density) = (UiImageMode.Sliced, 2f);
            // The portrait is 4 units smaller than the plate it stretches over, so the plate's
            // colour, which tells the state, shows around it.
            _face = UiKit.Stretch("Portrait", _plate.Rect).Object.Add<UiRawImage>();
            (_face.IsTarget, _face.Rect.SizeDelta, _face.Window) = (false, new Vector2(-4f), Head);
            _initial = UiKit.Text("Initial", _plate.Rect, new(0.5f), new(0.5f), new(0f, 1f), new Vector2(26f), 16, TextAlign.Center, UiKit.Ink, bold: true);
            _flash = UiKit.Stretch("Flash", _plate.Rect).Object.Add<UiImage>();
            (_flash.IsTarget, _flash.Sprite, _flash.Color, _flash.Rect.SizeDelta) = (false, UiKit.White, Color.Clear, new Vector2(-3f));
            _crossA = Bar("CrossA", 45f);
            _crossB = Bar("CrossB", -45f);
            _underline = UiKit.Image("Theirs", _plate.Rect, new(0.5f, 0f), new(0.5f, 1f), new(0f, -1f), new(22f, 2f), UiKit.Ink, UiKit.White);
            _talk = UiKit.Image("Talk", _plate.Rect, Vector2.UnitY, new(0.5f), Vector2.Zero, new(12f), Talk, SettingsSkin.Knob);
            _talk.Enabled = false;
            _label = UiKit.Text("Label", _root, TopLeft, TopLeft, Vector2.Zero, new(240f, 26f), 15, TextAlign.Left, UiKit.Ink, bold: true);
            UiTheme.Apply(_root, hud: true);
            Style(font);

            UiImage Bar(string name, float turn)
            {
                var bar = UiKit.Image(name, _plate.Rect, new(0.5f), new(0.5f), Vector2.Zero, new(28f, 3f), Cross, UiKit.White);
                bar.Rect.Transform.LocalRotation = Look.Euler(0f, 0f, turn);
                return bar;
            }
        }

        public void Style(float font)
        {
            // Plate and label share this height. Portrait and flash are stretched over the plate
            // and follow it, so they are not sized here.
            var side = SquadStripRules.Height(font);
            _plate.Rect.SizeDelta = _initial.Rect.SizeDelta = new Vector2(side);
            _label.Rect.SizeDelta = new Vector2(240f, side);
            (_initial.FontSize, _label.FontSize) = (Maths.Round(1.05f * font), font);
            _crossA.Rect.SizeDelta = _crossB.Rect.SizeDelta = new Vector2(1.15f * side, Math.Max(2f, 0.1f * side));
            _underline.Rect.SizeDelta = new Vector2(0.8f * side, 2f);
            _talk.Rect.SizeDelta = new Vector2(0.55f * side);
            // Widths measured with the old font no longer hold. Cleared, this differs from what
            // the next Show compares it with, which makes it measure again.
            _said = default;
        }

        /// <returns>Width of the label with the name.</returns>
        public float Show(in Mate mate)
        {
            // A chip belongs to a place in the row, not to a mate. When another moves into it, his
            // health is not compared with that of the one before, which could look like a hit.
            // Otherwise the comparison is with the last Show: from 0.50 to 0.49 lights the face,
            // from 0.500 to 0.498 does not, and such small losses do not add up.
            if ((mate.Name, mate.Kind, mate.Companion) != (_mate.Name, _mate.Kind, _mate.Companion)) Introduce(mate);
            else if (mate.Health < _mate.Health - Scratch || mate.Armor < _mate.Armor - Scratch) _light = 1f;
            _mate = mate;
            var now = (mate.Name, mate.State, mate.Seconds, Loc.Lang);
            if (_said != now)
            {
                _said = now;
                // Half of a name may be a word: ROOK.
                _label.Raw = mate.State == ChipState.Fine;
                (_named, _namedWidth) = Measure(SquadStripRules.Label(_label.Raw ? mate.Name : Loc.AsTyped(mate.Name), mate.State, mate.Seconds, withName: true));
                (_bare, _bareWidth) = Measure(SquadStripRules.Label(mate.Name, mate.State, mate.Seconds, withName: false));
            }

            Colour(mate);
            // A full flash is gone after 1 / 4 = 0.25 seconds of unscaled time.
            _light = Maths.MoveTowards(_light, 0f, FlashFades * Clock.UnscaledDelta);
            _flash.Color = Color.White.WithAlpha(0.85f * _light);
            return _namedWidth;
        }

        /// <returns>How much room it takes, with the gap behind it.</returns>
        public float Place(bool used, float x, bool named, float height)
        {
            if (_root.Object.ActiveSelf != used) _root.Object.SetActive(used);
            if (!used) return 0f;
            var text = named ? _named : _bare;
            // Only a mate who is fine has letters tinted; in other states the label has the one
            // colour set by Colour. The widths were measured without tags, which take no room of
            // their own.
            if (_mate.State == ChipState.Fine) text = Tint(text);
            if (_label.Text != text) _label.Text = text;
            if (_root.Position.X != x) _root.Position = new Vector2(x, 0f);
            _label.Rect.Position = new Vector2(height + SquadStripRules.PlateGap, 0f);
            return SquadStripRules.ChipWidth(named ? _namedWidth : _bareWidth, height) + SquadStripRules.Gap;
        }

        /// <summary>
        /// Parts of a colour are cut down to whole bytes, not rounded: Blue is 114, 178, 255 and
        /// becomes &lt;color=#72B2FF&gt;. Parts have to lie within 0 to 1 to give two digits each.
        /// Tint adds the closing tag.
        /// </summary>
        private static string Tag(Color colour) => $"<color=#{(int)(colour.R * 255f):X2}{(int)(colour.G * 255f):X2}{(int)(colour.B * 255f):X2}>";

        private void Introduce(in Mate mate)
        {
            // The partner has no companion definition and so no portrait; he gets his initial,
            // like a companion whose portrait is not found.
            _face.Texture = mate.Companion is { } who ? CompanionPortraits.Get(who) : null;
            var known = _face.Texture.Exists();
            _face.Object.SetActive(known);
            _initial.Object.SetActive(!known);
            _initial.Text = mate.Name.Length > 0 ? char.ToUpperInvariant(mate.Name[0]).ToString() : "?";
            _underline.Object.SetActive(mate.Kind == ChipKind.PartnerCompanion);
        }

        private (string Text, float Width) Measure(string text)
        {
            // This overwrites what the label shows, and after Show the text without the name is
            // left in it. Place puts the right one back in the same frame.
            _label.Text = text;
            return (text, text.Length == 0 ? 0f : _label.PreferredWidth);
        }

        private void Colour(in Mate mate)
        {
            // Runs in every Show, not just on a new state, because the alpha depends on the time
            // and the side colours are read from the settings.
            var side = mate.Kind == ChipKind.Human ? GameSettings.CoopPartnerColor : GameSettings.CompanionColor;
            var tone = mate.State switch
            {
                ChipState.Down => PlayerHud.WarnInk,
                ChipState.Reviving => Helped,
                ChipState.Out => Grey,
                ChipState.Paused or ChipState.Silent => Calm,
                _ => side,
            };
            var alpha = SquadStripRules.Alpha(mate.State, mate.Kind, Clock.UnscaledTime);
            _plate.Color = tone.WithAlpha(alpha);
            _face.Color = Color.White.WithAlpha(mate.State == ChipState.Out ? 0.45f : mate.Kind == ChipKind.PartnerCompanion ? 0.6f : 1f);
            _underline.Color = GameSettings.CoopPartnerColor;
            _label.Color = (mate.State == ChipState.Fine && mate.Kind != ChipKind.Human ? UiKit.Ink : tone).WithAlpha(mate.Kind == ChipKind.PartnerCompanion ? 0.7f : 1f);
            _talk.Enabled = mate.Talks && mate.State != ChipState.Out;
            // Swings between 0.5 and 1, so the mark never vanishes while he talks.
            if (_talk.Enabled) _talk.Color = Talk.WithAlpha(0.75f + 0.25f * MathF.Sin(10f * Clock.UnscaledTime));
            var crossed = mate.State == ChipState.Out;
            // Both bars are switched together, so the first speaks for both. This leaves the
            // method in most frames: anything needed every frame has to go above it.
            if (_crossA.Object.ActiveSelf == crossed) return;
            _crossA.Object.SetActive(crossed);
            _crossB.Object.SetActive(crossed);
        }

        /// <summary>Lost health colours the last letters red, a companion's armour the first ones blue. A partner stays green, or he would look like one of them.</summary>
        private string Tint(string text)
        {
            var (red, blue) = SquadStripRules.NameTint(text.Length, _mate.Health, _mate.Kind == ChipKind.Human ? 0f : _mate.Armor);
            if (red + blue == 0) return text;
            // Below a quarter of health the red swings, rounded to one of the steps 0 to 11, so
            // the string changes only from step to step. Otherwise step 0 stays.
            var pulse = red > 0 && _mate.Health < 0.25f ? Maths.RoundToInt((0.5f + 0.5f * MathF.Sin(8f * Clock.UnscaledTime)) * (PulseSteps - 1)) : 0;
            if ((_tinted.Red, _tinted.Blue, _tinted.Pulse) == (red, blue, pulse) && _tintedFrom == text) return _tinted.Text;
            _tintedFrom = text;
            // Blue is cut from the front and red from the back, so together they must not exceed
            // the length, or the range throws. ROOK with blue 2 and red 1 gives RO in blue, O
            // untinted and K in red.
            var middle = text[blue..^red];
            _tinted = ($"{(blue > 0 ? $"{Blue}{text[..blue]}</color>" : "")}{middle}{(red > 0 ? $"{Reds[pulse]}{text[^red..]}</color>" : "")}", red, blue, pulse);
            return _tinted.Text;
        }
    }
}
