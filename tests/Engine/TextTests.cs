using System.Numerics;

namespace Tarnhook.Engine.Tests;

public class TextTests
{
    static readonly TextStyle Style = new() { Size = 40, Align = new Vector2(0, 1) };

    [Fact]
    public void Arabic_runs_left_and_the_numbers_in_it_run_right()
    {
        using var host = new Headless();
        // Latin, Arabic, a number and Arabic again.
        var block = Make("ab سمك 12 نهر", 600, 60).Block;
        float X(int i) => block.GlyphBox(i).X;

        Assert.True(X(0) < X(1), "Latin letters run right");
        Assert.True(X(3) > X(4) && X(4) > X(5), "Arabic letters run left");
        Assert.True(X(7) < X(8), "digits run right");
        Assert.True(
            X(10) < X(7) && X(7) < X(3),
            "the number stands left of the first Arabic word and right of the second"
        );
        Assert.Equal(4, block.CharacterAt(block.GlyphBox(4).At(0.5f, 0.5f)));
    }

    /// <summary>Also what stands around a number alone, and a sentence that begins with a foreign name.</summary>
    [Theory]
    [InlineData("+٣%")]
    [InlineData("×٣")]
    [InlineData("١/٣")]
    [InlineData("١ / ٣")]
    [InlineData("Wilma كتبت")]
    public void Whatever_is_read_in_Arabic_begins_at_the_right(string text)
    {
        using var host = new Headless();
        Layouts.RightToLeft = true;
        try
        {
            var block = Make(text, 600, 60).Block;
            Assert.True(block.GlyphBox(0).X > block.GlyphBox(text.Length - 1).X);
        }
        finally
        {
            Layouts.RightToLeft = false;
        }
    }

    [Theory]
    [InlineData("فتتجاوز Yuki S.", 14, 13)]
    [InlineData("كتب Yuki S. اليوم", 10, 9)]
    [InlineData("مع VIP.", 5, 6)]
    public void The_point_of_an_initial_stays_with_its_name(string text, int right, int left)
    {
        using var host = new Headless();
        Layouts.RightToLeft = true;
        try
        {
            var block = Make(text, 600, 60).Block;
            Assert.True(block.GlyphBox(right).X > block.GlyphBox(left).X);
        }
        finally
        {
            Layouts.RightToLeft = false;
        }
    }

    [Theory]
    [InlineData("7 → 8", "٧ ← ٨")]
    [InlineData("36.1K", "٣٦.١K")]
    [InlineData("7 · 1", "٧،\u2060 ١")]
    [InlineData("Reef  ·  7", "Reef،\u2060\u2060\u2060 ٧")]
    [InlineData("المركز 25, بقي 1", "المركز ٢٥، بقي ١")]
    [InlineData("سمك, Anna, 1,200", "سمك، Anna, ١,٢٠٠")]
    [InlineData("774GF2", "774GF2")]
    [InlineData("كتب Leila 77", "كتب Leila 77")]
    [InlineData("٣ x 12", "٣ x ١٢")]
    public void Numbers_have_signs_of_their_own_and_codes_stay_as_they_are_typed(string text, string turned)
    {
        var rich = RichText.Read(text, 40, upper: false);
        rich.TurnAround('٠');
        Assert.Equal(turned, rich.Plain);
    }

    [Fact]
    public void What_is_read_out_to_others_keeps_its_digits()
    {
        using var host = new Headless();
        (Layouts.RightToLeft, Label.Zero) = (true, '٠');
        try
        {
            var number = Make("42", 600, 60);
            Assert.Equal("٤٢", number.Block.Text);
            number.Style = Style with { KeepsDigits = true };
            Assert.Equal("42", number.Block.Text);
        }
        finally
        {
            (Layouts.RightToLeft, Label.Zero) = (false, '0');
        }
    }

    [Fact]
    public void Letters_that_the_font_lacks_come_from_another_with_their_accents()
    {
        using var host = new Headless();
        Assert.False(Fonts.Has("", 'س', false));
        Assert.True(Fonts.Has("", 'س', true));
        var text = Make("e\u0301 سُ", 600, 60);
        // The accent takes no room, and the caret does not stop before it.
        Assert.Equal(0, text.Block.GlyphBox(1).Width);
        Assert.Equal(0, text.Block.GlyphBox(4).Width);
        Assert.All(text.Block.Shaped.Glyphs, g => Assert.NotEqual(0, g.Id));
    }

    [Fact]
    public void Emoji_that_players_type_are_drawn_also_those_of_several_characters()
    {
        using var host = new Headless();
        var text = Make("🎣 👍🏽 ❤️ 👩‍🚀 🇩🇪", 600, 60);
        Assert.All(text.Block.Shaped.Glyphs, g => Assert.NotEqual(0, g.Id));
        // One picture each: the parts after the first take no room.
        Assert.Equal(5 + 4, text.Block.Shaped.Glyphs.Count(g => g.Advance > 0));
    }

    [Theory]
    [InlineData("👍🏽👩‍🚀", "👍🏽")]
    [InlineData("🇩🇪🇫🇷", "🇩🇪")]
    [InlineData("e\u0301é", "e\u0301")]
    public void What_is_seen_as_one_character_is_erased_as_one(string text, string left)
    {
        var typed = new TypedText("", TypeKind.Text, 0);
        typed.Insert(text);
        typed.Erase(typed.Step(-1, false));
        Assert.Equal(left, typed.Text);
        typed.Erase(typed.Step(-1, false));
        Assert.Equal("", typed.Text);
    }

    [Theory]
    [InlineData("one two three", 1000, "one two three")]
    [InlineData("one two three", 150, "one two |three")]
    [InlineData("one two three", 30, "o|n|e |t|w|o |t|h|r|e|e")]
    [InlineData("a<br>b\n\nc", 1000, "a\n|b\n|\n|c")]
    [InlineData("five-part", 90, "five-|part")]
    [InlineData("3 -5", 40, "3 |-5")]
    public void Lines_end_where_they_may(string text, float width, string lines)
    {
        using var host = new Headless();
        var block = Make(text, width, 900).Block;
        var found = block.Lines.Select(
            (l, i) => block.Text[l.Start..(i + 1 < block.Lines.Count ? block.Lines[i + 1].Start : block.Text.Length)]
        );
        Assert.Equal(lines, string.Join("|", found));
    }

    [Theory]
    [InlineData("<b>a</b><color=#f00>b</color><size=50%>c</size>", "abc")]
    [InlineData("1 < 2 > 0 <quest> </b>", "1 < 2 > 0 <quest> </b>")]
    [InlineData("<b>a</i></b>", "a</i>")]
    public void Only_known_tags_vanish(string text, string plain)
    {
        using var host = new Headless();
        Assert.Equal(plain, Make(text, 900, 60).Block.Text);
    }

    [Fact]
    public void A_players_name_cannot_become_a_tag()
    {
        using var host = new Headless();
        string name = "<size=900%>me</size><br><sprite name=star>";
        Assert.Equal(name, Make(Label.Escape(name), 900, 60).Block.Text.Replace("\u2060", ""));
    }

    [Fact]
    public void Long_text_shrinks_to_its_smallest_size_and_then_ends_in_dots()
    {
        using var host = new Headless();
        var text = Make("A name that is much too long for this", 300, 50);
        text.Style = Style with { Wrap = false, MinSize = 10 };
        Assert.InRange(text.Block.FontSize, 11, 39);
        Assert.InRange(text.Block.Size.X, 280, 300.5f);

        text.Style = Style with { Wrap = false, MinSize = 30, End = TextEnd.Dots };
        Assert.EndsWith("…", text.Block.Text);
        Assert.InRange(text.Block.Size.X, 200, 300.5f);

        text.Style = Style with { Wrap = false, End = TextEnd.KeepEnding };
        Assert.EndsWith("…this", text.Block.Text);
        Assert.InRange(text.Block.Size.X, 200, 300.5f);
    }

    /// <summary>Where a word is cut its last letter gets another shape.</summary>
    [Fact]
    public void An_Arabic_text_that_is_cut_stays_in_its_box_whatever_its_width()
    {
        using var host = new Headless();
        for (int width = 100; width < 400; width += 3)
        {
            var text = Make("بحيرة كبيرة في الشمال مليئة بالأسماك", width, 50);
            text.Style = Style with { Wrap = false, End = TextEnd.Dots };
            Assert.InRange(text.Block.Size.X, width * .6f, width * 1.002f);
        }
    }

    [Fact]
    public void The_dots_of_a_long_text_are_no_icon_although_one_stood_there()
    {
        using var host = new Headless();
        TextIcons.Add("wide", Art.FromPixels(8, 1, new byte[32]));
        var text = Make("A price of <b>1000<sprite name=wide></b>", 300, 50);
        text.Style = Style with { Wrap = false, End = TextEnd.Dots };
        Assert.EndsWith("00…", text.Block.Text);
        Assert.InRange(text.Block.Size.X, 200, 300.5f);
    }

    [Fact]
    public void A_counter_keeps_its_width()
    {
        using var host = new Headless();
        var text = Make("", 900, 60);
        Assert.NotEqual(text.Measure(text: "111").X, text.Measure(text: "000").X);
        text.Style = Style with { EvenDigits = true };
        Assert.Equal(text.Measure(text: "000").X, text.Measure(text: "174").X, 3);
    }

    static Label Make(string text, float width, float height)
    {
        var node = SceneTree.Top.Child(At.Spot(0, 0, width, height));
        return node.Add(new Label { Style = Style, Text = text });
    }
}
