using Tarnhook.Content;
using Tarnhook.Features.Achievements;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Localization;

public sealed class ShownTextTests : IDisposable
{
    sealed class Changing : IPhraselModel
    {
        public string Word = "Perch";

        public string GetPhrasel(string? id) =>
            id switch
            {
                "fish" => Word,
                "caught" => "{0} × {1}",
                _ => "#" + id,
            };
    }

    readonly Headless screen = new();
    readonly Changing texts = new();
    readonly Label label;

    public ShownTextTests()
    {
        new PhraselManager().Setup(texts);
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        label = ui.Child(Fill, "Label").Add(new Label());
    }

    public void Dispose()
    {
        Phrasel.RegisterManager(null);
        Texts.Source = null;
        screen.Dispose();
    }

    [Fact]
    public void A_text_with_arguments_follows_the_language()
    {
        var shown = label.Node.Add(new Localizer { Uppercase = true });
        shown.SetText("caught", 2, "fish");
        Assert.Equal("2 × PERCH", label.Text);
        texts.Word = "Barsch";
        shown.Refresh();
        Assert.Equal("2 × BARSCH", label.Text);
        shown.SetTextDontTranslate("fish");
        Assert.Equal("fish", label.Text);
    }

    [Theory]
    [InlineData(1, "Catch 1 rare perch")]
    [InlineData(25, "Catch 25 rare perches")]
    public void A_task_chooses_its_words_by_how_many_are_asked_for(int amount, string task)
    {
        texts.Word = "Catch {qg_quantity} rare {qg_quantity:perch|perches}";
        var goal = new GoalProto { goalType = QuestGoalTypeEnumProto.QUANTITY, value = amount };
        Assert.Equal(task, new QuestContentModel(new() { translationId = "fish", goal = goal }).ConditionTranslation);
    }

    [Theory]
    [InlineData("1 11 33 100 102 1,250", true)]
    [InlineData("2 3 10 105 2,403", false)]
    public void In_Arabic_only_a_few_are_many(string numbers, bool isOne) =>
        Assert.All(numbers.Split(' '), number => Assert.Equal(isOne, Wording.TakesOne(number, "ar-AE")));

    [Theory]
    [InlineData(1, "1 Fisch")]
    [InlineData(0, "0 Fische")]
    [InlineData(12500, "12,500 Fische")]
    [InlineData("1", "1 Fisch")]
    public void A_number_chooses_its_word(object number, string shown)
    {
        texts.Word = "{0} {0:Fisch|Fische}";
        Assert.Equal(shown, Phrasel.GetPhrasel("fish", number));
    }

    [Fact]
    public void A_key_is_looked_up_again_when_there_are_newer_texts()
    {
        var shown = label.Node.Add(new PhraselText { TranslationId = "fish" });
        Assert.Equal("Perch", label.Text);
        texts.Word = "Barsch";
        ((ILocalizedText)shown).Refresh();
        Assert.Equal("Barsch", label.Text);
    }

    [Theory]
    [InlineData("fish", "Perch")]
    [InlineData("", "")]
    public void Where_no_text_is_named_nothing_is_left_of_the_last(string own, string shown)
    {
        var text = label.Node.Add(new PhraselText { TranslationId = own });
        text.Setup("caught");
        Assert.Equal("{0} × {1}", label.Text);
        text.Setup("");
        Assert.Equal(shown, label.Text);
    }

    [Theory]
    [InlineData("ff0000", "#FF0000")]
    [InlineData("no colour", "#FFFFFF")]
    public void The_design_data_can_dress_a_label(string colour, string seen)
    {
        var size = label.Style.Size;
        label.SetupWithTextParams(
            new TextParamsContentModel(new() { text = "fish", fontColor = colour }),
            translate: true
        );
        Assert.Equal(("Perch", Colour.Hex(seen), size), (label.Text, label.Tint, label.Style.Size));
        label.SetupWithTextParams(new TextParamsContentModel(new() { fontSize = 21 }));
        Assert.Equal(("Perch", 21f), (label.Text, label.Style.Size));
    }

    [Fact]
    public void While_something_is_awaited_its_dots_come_one_by_one()
    {
        label.Waiting();
        label.Text = "Looking …";
        List<string> seen = [];
        for (var frame = 0; frame < 60 * 2.4f; frame++)
        {
            screen.Run(1);
            var now = label.Text[..Math.Min(label.MaxVisible, label.Text.Length)];
            if (seen.LastOrDefault() != now)
                seen.Add(now);
        }
        Assert.Equal(["Looking ", "Looking .", "Looking ..", "Looking ...", "Looking "], seen);
        // Whatever else is said there is said whole.
        label.Text = "Found";
        screen.Run(1);
        Assert.Equal(("Found", int.MaxValue), (label.Text, label.MaxVisible));
    }
}
