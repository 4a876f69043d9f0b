using System.Text.RegularExpressions;
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed partial class LanguageTests : GameTest
{
    /// <summary>Read aloud alike everywhere: names of things, keys and languages, and what a player called a map or a gun.</summary>
    private static readonly string[] Names =
        ["QUELLOR", "XBOX", "PLAYSTATION", "ESC", "ENTER", "Q / E", "LB / RB", "MAINMENU", "ZIRODIDEZ", .. Loc.Names];

    [Fact]
    public void What_a_gun_earns_is_named_in_the_players_language()
    {
        Loc.Choice = "de";
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var (player, told) = (PlayerCombat.Local!, new List<string>());
        GunProgress.Unlocked.Listen(player, (earner, what) => told.Add(Loc.T(ProgressionTracker.NewsOf(earner, what))));
        var gun = player.Current!.data;
        GunProgress.AddKills(gun, Camos.UnlockKills(6) - 1);
        Assert.Contains("Tarnung Arktis", Loc.T(GunProgress.Nearest()), StringComparison.Ordinal);
        GunProgress.AddKills(gun, 1);
        Assert.Contains($"TARNUNG ARKTIS FREI FÜR: {gun.displayName.ToUpperInvariant()}", told);
        Loc.Choice = "zh";
        GunProgress.Unlocked.Raise(gun, "3x Combat Scope");
        Assert.Contains($"已为 {gun.displayName.ToUpperInvariant()} 解锁3 倍战斗瞄具", told);
    }

    [Theory]
    [InlineData("Launcher heavy", "PESADO CON LANZAGRANADAS X2")]
    [InlineData("Heavy gun crew", "EQUIPO DE ARMA PESADA X2")]
    public void Two_of_a_kind_are_announced_in_the_players_language(string name, string told)
    {
        Loc.Choice = "es";
        var ledger = new ArrivalLedger();
        for (var body = 0; body < 2; body++) ledger.Arrived("kind", body);
        Assert.Equal(told, Loc.T(ledger.Title(name, "kind").ToUpperInvariant()));
    }

    [Theory]
    [InlineData("ko", "ko")]
    [InlineData("pt_BR.UTF-8", "pt")]
    [InlineData("kok", "en")]
    [InlineData("C.UTF-8", "en")]
    public void The_first_language_is_the_machines_own_or_English(string machine, string lang)
    {
        Device.Profile = Device.Profile with { Language = machine };
        Loc.Reload();
        Assert.Equal(lang, Loc.Lang);
    }

    [Fact]
    public void Every_text_of_the_menus_has_Spanish()
    {
        Loop.Start("MainMenu");
        Gamepad.Connect("Pad");
        Loop.StepFor(3f);
        var texts = new SortedSet<string>(StringComparer.Ordinal);
        var menu = Scenes.FindFirst<MainMenu>()!;
        foreach (var page in Enum.GetValues<MainMenu.Page>())
        {
            // That page is a list of guns.
            if (page == MainMenu.Page.Profile) continue;
            menu.ShowPage(page);
            Loop.StepFor(1f);
            Collect();
        }

        SettingsMenu.Open();
        foreach (var tab in Enum.GetValues<SettingsMenu.Tab>())
        {
            Scenes.FindFirst<SettingsMenu>()!.Show(tab);
            foreach (var row in Scenes.FindObject("SettingsRows")!.Transform.Children.ToArray())
            {
                if (row.Object.GetInChildren<UiSelectable>() is not { } control) continue;
                UiEvents.Select(control.Object);
                if (control is MenuChoice choice) texts.UnionWith(choice.options);
                Collect();
            }
        }

        SettingsMenu.CloseIfOpen();
        var pause = PauseMenu.Create(new SceneObject("Session").Transform);
        foreach (var role in Enum.GetValues<PauseMenu.Role>())
        {
            pause.Show(role, "", frozen: role == PauseMenu.Role.Solo);
            Collect();
        }

        pause.Hide();
        foreach (var tip in new[] { "PRESS A KEY", "PRESS A BUTTON", "NOT CHANGED", "REBIND SWAP WEAPON", "X USED BY Flashbang", "SCOREBOARD" }) texts.Add(tip);
        Loc.Choice = "es";
        // Figures and ranks in short, such as "CPL I  ·  10", are alike everywhere.
        string[] missing = [.. texts.Where(text => !Loc.Knows(text) && !Names.Contains(text) && !text.Contains("I  ·  ") && !char.IsAsciiDigit(text[0]))];
        Assert.True(missing.Length == 0, $"Without Spanish:\n{string.Join('\n', missing)}");

        void Collect()
        {
            foreach (var text in Scenes.FindAll<LocText>(includeInactive: false))
                if (!text.Raw) texts.Add(text.Text);
        }
    }

    [Theory]
    [InlineData("en", "Lift Reset", "LIFT RESET")]
    [InlineData("tr", "sıfırla ilk", "SIFIRLA İLK")]
    public void Capitals_are_those_of_the_language(string language, string text, string expected)
    {
        Loc.Choice = language;
        Assert.Equal(expected, Loc.Upper(text));
    }

    /// <summary>Turkish writes an i with its dot in capitals, too; in an English name that would be another letter.</summary>
    [Fact]
    public void Enemies_who_keep_their_English_name_in_Turkish_keep_it_in_capitals()
    {
        Loc.Choice = "tr";
        var kept = EnemyIntel.All.Select(static enemy => enemy.name).Where(static name => Loc.Knows(name) && Loc.T(name) == name).ToArray();
        Assert.Contains("Bastion", kept);
        Assert.Equal(kept.Select(static name => name.ToUpperInvariant()), kept.Select(static name => Loc.T(name.ToUpperInvariant())));
    }

    [Theory]
    [InlineData("+180 HP · +188 ARMOUR · +55% DAMAGE", "+180 PV · +188 BLINDAJE · +55\u00A0% DAÑO")]
    [InlineData("SQUAD +115.5% HP · +137.5% DAMAGE · REVIVE -32.1%", "ESCUADRA +115,5\u00A0% PV · +137,5\u00A0% DAÑO · REANIMACIÓN -32,1\u00A0%")]
    [InlineData("SENTRY +115.5% HP · +137.5% DAMAGE", "TORRETA +115,5\u00A0% PV · +137,5\u00A0% DAÑO")]
    [InlineData("FINAL PUSH  NORTH / SOUTH-EAST", "ASALTO FINAL  NORTE / SURESTE")]
    [InlineData("HEAVY INBOUND - OFFICE GATE", "UNIDAD PESADA EN CAMINO - PUERTA OFICINA")]
    [InlineData("TIMER STOPPED   1:52", "TIEMPO DETENIDO   1:52")]
    [InlineData("BASTION INBOUND - OFFICE GATE", "BASTIÓN EN CAMINO - PUERTA OFICINA")]
    [InlineData("BULWARK AT OFFICE GATE", "BALUARTE EN LA PUERTA OFICINA")]
    [InlineData("LAUNCHER HEAVY AT OFFICE GATE", "PESADO CON LANZAGRANADAS EN LA PUERTA OFICINA")]
    [InlineData("LAUNCHER HEAVY IS HERE", "PESADO CON LANZAGRANADAS ESTÁ AQUÍ")]
    [InlineData("<color=#9EC7E6>OVERLORD:</color>  Hostiles inbound, 12 contacts. Sappers in the mix. Watch your footing.",
        "<color=#9EC7E6>MANDO:</color>  Se acercan 12 enemigos. Hay zapadores. Mirad dónde pisáis.")]
    [InlineData("<color=#9EC7E6>OVERLORD:</color>  Hostiles inbound, 9 contacts. Bulwark confirmed. This is the big one.",
        "<color=#9EC7E6>MANDO:</color>  Se acercan 9 enemigos. Baluarte: confirmado. Esta es la grande.")]
    [InlineData("Contacts at the Hall, Stacks and Office. They're splitting us.", "Contactos en Nave, Contenedores y Oficina. Quieren dividirnos.")]
    [InlineData("SAVED WHEN CLEARED  ·  RESUME AT WAVE 3", "SE GUARDA AL SUPERARLA  ·  SIGUES EN LA OLEADA 3")]
    [InlineData("SILVER BADGE  ·  +10% HARDER  ·  RANK AND GEAR KEPT", "INSIGNIA DE PLATA  ·  +10\u00A0% MÁS DIFÍCIL  ·  CONSERVAS RANGO Y EQUIPO")]
    [InlineData("Next point: level 113, or wave 30 on any map", "Próximo punto: nivel 113 o oleada 30 en cualquier mapa")]
    [InlineData("ZIRODIDEZ   ·   PREVIOUS BEST  WAVE 9   ·   <color=#FFB840>WAVE 10 UNLOCKED</color>", "ZIRODIDEZ   ·   RÉCORD ANTERIOR  OLEADA 9   ·   <color=#FFB840>OLEADA 10 ABIERTA</color>")]
    [InlineData("0%  »  -5% DMG", "0\u00A0%  »  -5\u00A0% DAÑO")]
    [InlineData("SQUAD KILLS  6     HEADSHOT RATE  50%", "BAJAS  6     A LA CABEZA  50\u00A0%")]
    [InlineData("SOLO     BEST WAVE  97", "EN SOLITARIO     MEJOR OLEADA  97")]
    [InlineData("▲ 104 / blast", "▲ 104 / disparo")]
    [InlineData("MK III UPGRADES", "MEJORAS MK III")]
    [InlineData("-25% DMG  MAX", "-25\u00A0% DAÑO  MÁX.")]
    [InlineData("AI companion  ·  Shield Carrier", "Compañero de IA  ·  Portaescudo")]
    [InlineData("AI companion  ·  Shield Carrier  ·  <color=#FFB840>pick in the main menu or the lobby</color>", "Compañero de IA  ·  Portaescudo  ·  <color=#FFB840>elígelo en el menú principal o en la sala</color>")]
    [InlineData("First extraction on this map  ·  ALL MAPS CLEARED. A new badge (Silver) waits in the main menu.", "Primera extracción en este mapa  ·  TODOS LOS MAPAS SUPERADOS. Te espera una insignia nueva (Plata) en el menú.")]
    [InlineData("CARE PACKAGE: C4 x3 full - your guns refilled instead", "PAQUETE DE AYUDA: C4 x3: completo; munición recargada")]
    [InlineData("Open care package: ammo refill  (CLAYMORES x3 full)", "Abrir paquete de ayuda: munición  (CLAYMORES x3: completo)")]
    [InlineData("Open care package: ammo refill  (Claymore unlocks at rank 2)", "Abrir paquete de ayuda: munición  (Claymore se desbloquea en el rango 2)")]
    [InlineData("Open care package: Munitions (+2 frags, +2 claymores)  (C4 x3 full)", "Abrir paquete de ayuda: Munición (+2 granadas, +2 claymores)  (C4 x3: completo)")]
    [InlineData("ADA GOT: Munitions (+2 frags, +2 claymores)", "ADA CONSIGUE: Munición (+2 granadas, +2 claymores)")]
    [InlineData("SHOTGUN TWINS DOWN", "BAJA: GEMELOS DE LA ESCOPETA")]
    [InlineData("ANN  NO SIGNAL", "ANN  SIN SEÑAL")]
    [InlineData("LZ  65m", "ATERRIZAJE  65 m")]
    [InlineData("STEER  [MOUSE]      BOOST  [LEFT BUTTON]", "GUIAR  [RATÓN]      IMPULSO  [CLIC IZQUIERDO]")]
    [InlineData("STOWS KESTREL AR", "GUARDAS KESTREL AR")]
    [InlineData("SQUAD CHALLENGE COMPLETE  ·  $300 EACH", "DESAFÍO DE ESCUADRA CUMPLIDO  ·  $300 CADA UNO")]
    [InlineData("Run, or press <color=#FFB840>[F]</color> to throw it back", "Corre, o pulsa <color=#FFB840>[F]</color> para devolverla")]
    public void What_is_announced_in_a_wave_has_Spanish(string english, string spanish)
    {
        Loc.Choice = "es";
        Assert.Equal(spanish, Loc.T(english));
    }

    [Theory]
    [InlineData("es", "1 WAVE", "1 OLEADA")]
    [InlineData("es", "12,500 XP TO GO", "12.500 XP PARA LLEGAR")]
    [InlineData("es", "$1,250", "$1250")]
    [InlineData("ru", "1 WAVE", "1 ВОЛНА")]
    [InlineData("ru", "3 WAVES", "3 ВОЛНЫ")]
    [InlineData("ru", "12 WAVES", "12 ВОЛН")]
    [InlineData("ru", "21 WAVES", "21 ВОЛНА")]
    [InlineData("ru", "21/50 KILLS", "21/50 УБИЙСТВ")]
    [InlineData("de", "1/50 KILLS OR RANK 9", "1/50 ABSCHÜSSE ODER RANG 9")]
    [InlineData("fr", "1 CLAIMED  ·  +250 XP", "1 RÉCUPÉRÉ  ·  +250 XP")]
    [InlineData("de", "+1 more unlock  ·  see the armories", "+1 weitere Freischaltung  ·  siehe Waffenkammern")]
    [InlineData("ru", "5X XP ON  ·  27 MIN LEFT", "ОПЫТ X5 ВКЛЮЧЁН  ·  ОСТАЛОСЬ 27 МИН")]
    [InlineData("de", "1 H 5 MIN LEFT", "NOCH 1 STD 5 MIN")]
    [InlineData("de", "+50% DAMAGE · REVIVE -10.7%", "+50\u00A0% SCHADEN · WIEDERBELEBUNG -10,7\u00A0%")]
    [InlineData("ru", "+180 HP · +188 ARMOUR · +55% DAMAGE", "+180 ОЗ · +188 БРОНИ · +55\u00A0% УРОНА")]
    [InlineData("ja", "USES 1 TOKEN  ·  30 MIN OF PLAY", "トークンを1個使用  ·  プレイ時間30分")]
    [InlineData("ru", "Next: <color=#FFB840>New map: Redline</color>  ·  rank 10", "Дальше: <color=#FFB840>Новая карта: Redline</color>  ·  ранг 10")]
    [InlineData("de", "Next unlock:  <color=#FFB840>Companion: Rook, New map: Chaffmoor</color>  at CAPTAIN I (rank 40)",
        "Nächste Freischaltung:  <color=#FFB840>Begleiter: Rook, Neue Karte: Chaffmoor</color>  als HAUPTMANN I (Rang 40)")]
    [InlineData("ru", "GOLD REDLINE IN 22 WAVES", "ЗОЛОТОЕ ОРУЖИЕ REDLINE ЧЕРЕЗ 22 ВОЛНЫ")]
    [InlineData("ru", "Wave 7 is next. 2 claymores, 1 C4 back in your kit; placed gear refunded +$1,250.", "Следующая волна: 7. Снова в снаряжении: 2 клеймора, 1 C4; за установленное возвращено +$1\u00A0250.")]
    [InlineData("ru", "<color=#FFB840>1,250 kills</color>", "<color=#FFB840>1\u00A0250 убийств</color>")]
    [InlineData("de", "<color=#9EC7E6>OVERLORD:</color>  Contact. Heaviest from the North.", "<color=#9EC7E6>LEITSTELLE:</color>  Feindkontakt. Die meisten kommen von hier: Norden.")]
    [InlineData("fr", "<color=#9EC7E6>FINCH 2:</color>  Contact!", "<color=#9EC7E6>FINCH 2\u00A0:</color>  Contact\u00A0!")]
    [InlineData("fr", "AIR THREAT: GUNSHIP", "MENACE AÉRIENNE\u00A0: HÉLICO DE COMBAT")]
    [InlineData("ru", "3.5 s  »  3.3 s", "3,5 с  »  3,3 с")]
    [InlineData("ru", "▼ 320 ms", "▼ 320 мс")]
    [InlineData("tr", "PVT II  ·  RANK 2", "ER II  ·  RÜTBE 2")]
    [InlineData("ru", "1SG III  ·  27", "ПСЖ III  ·  27")]
    [InlineData("de", "Pike-9: Reflex Sight in 4 kills", "Pike-9: Reflexvisier in 4 Abschüssen")]
    [InlineData("de", "WANTS TO PLAY CO-OP WITH YOU ON ZIRODIDEZ FROM WAVE 11", "WILL MIT DIR KOOP SPIELEN, AUF ZIRODIDEZ AB WELLE 11")]
    [InlineData("de", "OPEN ROOM · ZIRODIDEZ FROM WAVE 11", "OFFENER RAUM · ZIRODIDEZ AB WELLE 11")]
    [InlineData("de", "JOINING ADA · ZIRODIDEZ FROM WAVE 11", "TRETE BEI: ADA · ZIRODIDEZ AB WELLE 11")]
    [InlineData("de", "NEW IN 2H 5M", "NEUE IN 2 STD 5 MIN")]
    [InlineData("ru", "Take 1 gun to Mk IV.", "Доведите до Mk IV 1 вид оружия.")]
    [InlineData("fr", "Take 5 different guns to Mk IV.", "Portez 5 armes différentes au Mk IV.")]
    [InlineData("ru", "VIEW USED BY SCOREBOARD", "VIEW: УЖЕ ЗАНЯТО — ТАБЛИЦА СЧЁТА")]
    [InlineData("ru", "Rejoin at 192.168.0.20:7777.", "Вернуться можно по адресу 192.168.0.20:7777.")]
    [InlineData("de", "UPGRADE TO MK II", "AUF MK II VERBESSERN")]
    [InlineData("de", "Dust Viper  <color=#E0A040>LOCKED - RANK 20</color>", "Dust Viper  <color=#E0A040>GESPERRT - RANG 20</color>")]
    [InlineData("ja", "UPGRADE TO MK IV", "MK IVに強化")]
    [InlineData("de", "HOLD [Y]", "[Y] HALTEN")]
    [InlineData("de", "the GADGET button", "Knopf GADGET")]
    [InlineData("de", "+$1,500  care package", "+$1.500  Hilfspaket")]
    [InlineData("ru", "+$1,500  supply cash", "+$1\u00A0500  деньги из запаса")]
    [InlineData("ru", "$1,500 · 100 ARMOR · KESTREL AR", "$1\u00A0500 · 100 БРОНИ · KESTREL AR")]
    [InlineData("de", "NEED $300  ·  1 MORE FITS · HALF PRICE", "ES FEHLEN $300  ·  1 PASST NOCH · HALBER PREIS")]
    [InlineData("de", "NEED $1,300  ·  ROOK ARMOR 50 / 150", "ES FEHLEN $1.300  ·  PANZERUNG VON ROOK: 50 / 150")]
    [InlineData("de", "Woodland  >", "Wald  >")]
    [InlineData("de", "COLONEL II", "OBERST II")]
    [InlineData("ja", "to swap for Mauler 12", "Mauler 12と交換")]
    [InlineData("es", "LASER MODULE UNLOCKED FOR THE MAULER 12", "DESBLOQUEADO PARA MAULER 12: MÓDULO LÁSER")]
    [InlineData("de", "Kestrel AR upgraded to Mk II", "Kestrel AR auf Mk II verbessert")]
    [InlineData("zh", "PROMOTED TO SERGEANT II", "晋升为中士 II")]
    [InlineData("ko", "1,234 XP TO GO", "1,234 XP 남음")]
    [InlineData("zh", "FINCH, NEW MAP: EMBERLOFT, PRESTIGE POINT", "FINCH、新地图：EMBERLOFT、威望点数")]
    [InlineData("ru", "3 C4 charges", "3 заряда C4")]
    [InlineData("es", "+1 AMMO", "+1 BALA")]
    [InlineData("fr", "PLAYER RAVEN   ID 7f3a\nCOPIED  ·  DESCRIBE WHAT HAPPENED", "JOUEUR RAVEN   ID 7f3a\nCOPIÉ  ·  DÉCRIVEZ CE QUI S'EST PASSÉ")]
    [InlineData("de", "Sentry Gun acquired - deploy with [LEFT SHIFT] (replaces your weakest sentry)", "Geschützturm gekauft - aufstellen mit [SHIFT LINKS] (ersetzt deinen schwächsten Turm)")]
    [InlineData("es", "Reward: 1 Flashbang - throw with [LB+LEFT]", "Recompensa: 1 cegadora - lanzar con [LB+←]")]
    [InlineData("de", "Reward: 2 Frag Grenades - throw with [LB+RIGHT STICK]", "Belohnung: 2 Splittergranaten - werfen mit [LB+RECHTER STICK]")]
    [InlineData("de", "Reward: 1 Frag Grenade - throw with [G]", "Belohnung: 1 Splittergranate - werfen mit [G]")]
    [InlineData("ru", "CARE PACKAGE: 1 Frag Grenade + 2 Claymores", "ПОСЫЛКА: 1 граната + 2 клеймора")]
    [InlineData("de", "<color=#9EC7E6>OVERLORD:</color>  The Warlord is down. Good effect on target.", "<color=#9EC7E6>LEITSTELLE:</color>  Der Kriegsherr ausgeschaltet. Gute Wirkung.")]
    [InlineData("de", "THE WARLORD DOWN", "DER KRIEGSHERR ERLEDIGT")]
    [InlineData("de", "Bandolier trained  - +1 frag + flash a wave · carry 6", "Patronengurt gelernt  - +1 Splitter- und Blendgranate je Welle · 6 tragbar")]
    [InlineData("es", "Your squad upgraded: Heavy Loadout", "Mejora para tu escuadra: equipo pesado")]
    [InlineData("de", "3x Combat Scope mounted on Kestrel AR", "3x-Kampfvisier montiert an: Kestrel AR")]
    public void Words_and_numbers_agree_as_the_language_wants_it(string language, string english, string expected)
    {
        Loc.Choice = language;
        Assert.Equal(expected, Loc.T(english));
    }

    [Theory]
    [InlineData("es", "Ataque aéreo conseguido: lanza la baliza con el botón EQUIPO")]
    [InlineData("ja", "空爆を入手 - ガジェットボタンでマーカーを投げる")]
    public void A_button_on_the_glass_is_named_in_the_language_of_its_sentence(string language, string expected)
    {
        Loc.Choice = language;
        GameSettings.PromptsOverride = GameSettings.PromptScheme.Touch;
        Assert.Equal(expected, Loc.T($"Air Strike acquired - throw the marker with {GameSettings.SupportControlText(SupportKind.AirStrike)}"));
    }

    [Fact]
    public void Whoever_is_called_like_a_word_of_the_game_asks_by_his_own_name()
    {
        Loc.Choice = "de";
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        JoinRequestPopup.Show("JOIN REQUEST", 3, "MEDIC", "WANTS TO PLAY CO-OP WITH YOU", 30f, static () => { }, static () => { });
        List<LocText> texts = [];
        MenuScreen.Find<JoinRequestPopup>()!.Object.GetInChildren(texts);
        Assert.Superset(new HashSet<string> { "BEITRITTSANFRAGE", "MEDIC" }, texts.Select(static text => text.Text).ToHashSet());
    }

    [Fact]
    public void Hints_call_keys_by_their_names()
    {
        Loc.Choice = "de";
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        List<LocText> texts = [];
        MenuScreen.Open<CreditsRoll>().Object.GetInChildren(texts);
        Assert.Contains("LEERTASTE", texts.Select(static text => text.Text));
    }

    [Fact]
    public void The_page_of_controls_calls_the_buttons_on_the_glass_as_they_read()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Loc.Choice = "de";
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        var page = MenuScreen.Open<ControlsPage>();
        Loop.StepFor(0.3f);
        List<LocText> texts = [];
        page.Object.GetInChildren(texts);
        Assert.Superset(new HashSet<string> { "DUCKEN", "NACHLADEN", "GADGET" }, texts.Select(static text => text.Text).ToHashSet());
    }

    [Fact]
    public void Every_button_on_the_glass_has_Spanish()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Options.TouchSimple.Set(false);
        Options.TouchClean.Set(false);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        List<LocText> texts = [];
        PlayerCombat.Local!.Transform.FindDeep("TouchControls")!.Object.GetInChildren(texts);
        string[] words = [.. texts.Select(static text => text.Text).Where(static word => word.Length > 0)];
        Assert.Contains("CROUCH", words);
        Loc.Choice = "es";
        Assert.DoesNotContain(words, static word => !Loc.Knows(word));
    }

    [Theory]
    [InlineData("fr", "0 DAYS  +1,250.5%", "0 jour  +1\u00A0250,5\u00A0%")]
    [InlineData("de", "0 DAYS  +1,250.5%", "0 jours  +1.250,5\u00A0%")]
    [InlineData("tr", "5 DAYS  +1,250.5%", "5 jour  +%1.250,5")]
    [InlineData("ja", "5 DAYS  +1,250.5%", "5 jour  +1,250.5%")]
    public void Languages_count_by_their_own_rules(string language, string english, string expected)
    {
        var own = Assets.Load<string>($"Loc/{language}");
        Assets.Define($"Loc/{language}", static () => "{0} {0|DAY|DAYS}  {1}\t{0} {0|jour|jours}  {1}");
        Loc.Choice = language;
        var told = Loc.T(english);
        // Whoever reads next shall find the true words.
        Assets.Define($"Loc/{language}", () => own);
        Assert.Equal(expected, told);
    }

    /// <summary>A system may have no fonts for them at all.</summary>
    [Theory]
    [InlineData("zh")]
    [InlineData("ja")]
    [InlineData("ko")]
    public void Fonts_come_with_every_character_of_a_table(string language)
    {
        var folder = Path.Combine(AppContext.BaseDirectory, "assets");
        var letters = (File.ReadAllText(Path.Combine(folder, "Loc", $"{language}.txt")) + string.Concat(Loc.Names)).Where(static letter => letter > '~').Distinct().ToArray();
        foreach (var style in (ReadOnlySpan<FontStyle>)[FontStyle.Plain, FontStyle.Bold])
        {
            var own = FontFiles.Find(Loc.Fonts[language], style == FontStyle.Bold);
            Assert.StartsWith(folder, own?.Path ?? "");
            var (font, latin) = (Typeface.Find(Loc.Fonts[language], style)!, Typeface.Find("Roboto", style)!);
            var missing = string.Concat(letters.Where(letter => !font.Has(letter) && !latin.Has(letter)));
            Assert.True(missing.Length == 0, $"src/Content/Fonts/cut has to run again for {language}: {missing}");
            // Partners choose their names from all the others, too.
            Loc.Choice = language;
            _ = Loc.T("RELOAD");
            Assert.True(FontFace.Condensed.For('龘', style).Has('龘'));
        }
    }

    [Fact]
    public void No_table_lacks_a_text_or_has_other_slots()
    {
        // Other tests make up languages, which stay known as long as the process lives.
        var tables = Directory.EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "assets", "Loc"), "*.txt").ToDictionary(static file => Path.GetFileNameWithoutExtension(file), File.ReadAllText);
        // Nobody could choose any other.
        Assert.Equal(Loc.Codes.Where(static code => code != "en").Order(), tables.Keys.Order());
        Assert.Empty(TextTables.Compare(tables));
    }

    /// <summary>The blank before them holds them where they are.</summary>
    [Fact]
    public void No_line_of_French_begins_with_a_sign() =>
        Assert.DoesNotMatch(" [:;!?»]|« ", File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "assets", "Loc", "fr.txt")));

    [Fact]
    public void Faults_of_a_table_are_found()
    {
        var tables = new Dictionary<string, string>
        {
            ["es"] = "Yes\tSí\nNo\tNo\n{0} {0|day|days}\t{0} {0|día|días}\n{0} of {1}\t{0} de {1}\nNobody says these five words\t-",
            ["ru"] = "Yes\tДа\nYes\tАга\nNo\t\n{0} {0|day|days}\t{0} {0|день|дни}\n{0} of {1}\t{0}\nNobody says these five words\t-",
        };
        Assert.Equal([("No", TextTables.Fault.Lacking), ("Yes", TextTables.Fault.Twice), ("{0} {0|day|days}", TextTables.Fault.Forms), ("{0} of {1}", TextTables.Fault.Slots)],
            TextTables.Compare(tables).Select(static finding => (finding.English, finding.Fault)));
        Assert.Equal(["es", "ru"], TextTables.Unsaid(tables, ["Say(\"Yes\", \"No\"); // Nobody"]).Select(static finding => finding.Language));
    }

    /// <summary>A text counts as known as soon as a part of it is. Russian has letters of its own, so that whatever is left over shows.</summary>
    [Fact]
    public void No_part_of_a_text_stays_English()
    {
        Profile.AddXP(Profile.XpForRank(96));
        Loc.Choice = "ru";
        var said = BriefingLedger.Archive().SelectMany(static card => card.facts.Select(static fact => fact.Text).Concat(card.steps.Select(static step => step.Text)).Append(card.body).Append(card.where))
            .Concat(Enum.GetValues<PrestigeTrack>().SelectMany(static track => new[] { 1, PrestigeWebData.MaxLevelOf(track) }.SelectMany(level => new[] { PrestigeWebData.NowNextText(track, level), PrestigeWebData.EffectShort(track, level) })))
            .Concat(Enum.GetValues<SupportKind>().Select(static kind => new SceneObject($"{kind}").Add<SupportStation>(shelf => shelf.kind = kind).MenuDescription))
            // Menus show a few of the tasks a day.
            .Concat(LiveChallenges.Pool.Select(static task => task.Text.Replace("{map}", "Zirodidez", StringComparison.Ordinal)))
            .Concat(Achievements.All.SelectMany(static deed => deed.Tiers.Select((_, tier) => Achievements.Describe(deed, tier)).Append(deed.Name).Append(deed.Title)));
        string[] names = [.. GameAssets.I!.weapons.Select(static gun => gun.displayName), .. MapCatalog.All.Select(static map => map.displayName), .. CompanionDefs.All.Select(static who => who.displayName)];
        Assert.DoesNotContain(said.Distinct().Select(Loc.T), text => EnglishWord().IsMatch(names.Aggregate(text, static (left, name) => left.Replace(name, "", StringComparison.OrdinalIgnoreCase))));
        Assert.Equal("УБИЙСТВА: MEDIC", Loc.T($"{Loc.AsTyped("MEDIC")} KILLS"));
        Assert.Equal("ВХОДИМ: MEDIC", Loc.T(QuickMatchRules.Line(QuickMatchPhase.Joining, 0, "MEDIC", "", 0)));
    }

    /// <summary>Names and advice come from tables, so nobody sees them beside the words that announce them.</summary>
    [Theory]
    [InlineData("es")]
    [InlineData("ru")]
    public void Whoever_comes_in_a_wave_has_a_name_in_every_language(string language)
    {
        Loc.Choice = language;
        var said = EnemyIntel.All.SelectMany(static card => new[] { $"{card.kicker}: {card.name.ToUpperInvariant()}", card.name.ToUpperInvariant(), card.job, card.counter })
            .Concat(GameAssets.I!.enemies.SelectMany(static type => new[] { type.displayName.ToUpperInvariant(), type.warning, type.tip, type.closeTip }))
            .Concat(WaveThemes.Themes.Select(static theme => theme.name))
            .Concat(Enumerable.Range(1, 100).Select(static wave => ThreatTuning.PhaseName(ThreatTuning.Phase(wave))));
        Assert.DoesNotContain(said.Distinct(), static text => !Loc.Knows(text));
    }

    /// <summary>Steps of guns and ranks are written like this everywhere.</summary>
    [GeneratedRegex(@"(?<!\[[^\]]*)\b(?!MK\b|I+\b|IV\b)[A-Z]{2,}\b", RegexOptions.IgnoreCase)]
    private static partial Regex EnglishWord();
}
