/*
 * Puts one sentence per language on a row, as a title, as plain text and in bold, so that missing
 * glyphs or wrong fonts stand out. Below the rows come texts meant to strain the text code: broken
 * markup, lone halves of pairs, a huge string and a box without size. All of it is driven by the
 * Languages table, whose rows Build walks from top to bottom.
 */
namespace Quellor.Content;

/// <summary>The eleven languages of the game, as running text, strong and as a title; and texts that nobody meant to write.</summary>
internal static class LanguagesPage
{
    /// <summary>
    /// Faces holds the further fonts a language needs; they are put after Roboto. An empty list
    /// leaves Roboto alone.
    /// </summary>
    private static readonly (string Name, string Words, string[] Faces)[] Languages =
    [
        ("ENGLISH", "Hold the yard until the helicopter comes.", []),
        ("ESPAÑOL", "Resiste en el patio hasta que llegue el helicóptero.", []),
        ("PORTUGUÊS", "Segure o pátio até o helicóptero chegar. Não há munição.", []),
        ("FRANÇAIS", "Tenez la cour jusqu’à l’arrivée de l’hélicoptère.", []),
        ("DEUTSCH", "Halte den Hof, bis der Hubschrauber kommt. Größe zählt.", []),
        ("BAHASA INDONESIA", "Pertahankan halaman sampai helikopter datang.", []),
        ("TÜRKÇE", "Helikopter gelene kadar avluyu tut: İğne ılık, şık çağ.", []),
        ("РУССКИЙ", "Держите двор, пока не прилетит вертолёт.", []),
        ("简体中文", "守住院子，直到直升机到来。弹药不足！", ["Noto Sans CJK SC"]),
        ("日本語", "ヘリが来るまで中庭を守れ。弾薬が足りない！", ["Noto Sans CJK JP"]),
        ("한국어", "헬기가 올 때까지 마당을 지켜라. 탄약 부족!", ["Noto Sans CJK KR"]),
    ];

    public static void Build(UiRect page)
    {
        Paper.Title(page, "LANGUAGES");
        for (var i = 0; i < Languages.Length; i++)
        {
            var (name, words, faces) = Languages[i];
            // The eleventh row starts at 136 + 10 * 58 = 716 and ends at 766, just above the odd
            // texts at 800. A twelfth would run into them.
            var y = 136f + i * 58f;
            var title = Paper.Text(page, 60f, y, 400f, 50f, name, 36f);
            (title.Face, title.Bold, title.Align, title.Color) = (new FontFace(["Roboto Condensed", .. faces]), true, TextAlign.Left, Paper.Accent);
            var face = new FontFace(["Roboto", .. faces]);
            var plain = Paper.Text(page, 460f, y, 700f, 50f, words, 27f);
            (plain.Face, plain.Align) = (face, TextAlign.Left);
            var strong = Paper.Text(page, 1_190f, y, 700f, 50f, words, 22f);
            (strong.Face, strong.Align, strong.Bold, strong.Color) = (face, TextAlign.Left, true, Paper.Dim);
        }

        // The first two leave tags open, close one never opened or give a colour too few digits;
        // the third holds surrogates without their partners.
        var odd = new[] { "Never closed: <b>bold <color=#ff6040>and red", "</b> Closed <color=#12> only, < and > alone", "Lone halves \ud83d and \ude00 of a pair", "Glyphs: · » › ‹ « … ← → — ° × ★ \u0e01 \u05d0", "Tab\tstop, a\u00A0fixed space" };
        for (var i = 0; i < odd.Length; i++) Paper.Text(page, 60f + i % 3 * 620f, 800f + i / 3 * 44f, 600f, 40f, odd[i], 24f);
        // 28 characters times 3600 make 100,800, far more than the box can hold, so wrapping and
        // truncation both have work to do.
        var endless = Paper.Text(page, 60f, 900f, 1_800f, 100f, string.Concat(Enumerable.Repeat("A hundred thousand letters. ", 3_600)), 20f);
        (endless.Wrap, endless.Truncate) = (true, true);
        Paper.Text(page, 1_860f, 800f, 0f, 0f, "In a box without size", 20f).Align = TextAlign.BottomRight;
    }
}
