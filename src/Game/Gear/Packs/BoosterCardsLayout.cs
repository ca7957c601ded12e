using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>How the opening of a pack looks: deep under water, with the light on one card.</summary>
static class BoosterCardsLayout
{
    const float CardScale = 1.45f;

    [Window(typeof(BoosterCardsState))]
    public static readonly Template<BoosterCardsWindow> Window = new("packs/open", Build)
    {
        Open = Examples.Window<BoosterCardsState, ClaimableRewardPartModel>(game =>
            game.RewardManager.Create(game.Reward()).Boosters[0]
        ),
    };

    static BoosterCardsWindow Build(Node ui)
    {
        var water = ui.Picture(Fill, "ui/underwater");
        water.Mode = PictureMode.Cover;
        water.Keep = true;
        // Far down: the cards bring the light.
        water.Tint = Colour.Hex("#3D7A92");
        var stage = ui.Stage();

        var table = stage.Child(Fill, "Table");
        var shine = table.Rays(Centre(1180, 1180), Skin.Sun with { A = 0 });
        var turning = shine.Node.Sequence(Step.Turn(shine, new(0, 0, -360), 60, Curve.Line));
        (turning.Loops, turning.Auto) = (-1, true);
        var pile = Pile(table);
        var aside = table.Child(Spot(0, 0, 10, 10).Inset(-160, 0, 0, 60), "Aside");
        var cards = new[] { Card(table), Card(table) };
        var bag = Bag(table);
        var (news, looks) = News(table);
        var hint = table.Phrase(Bottom(60).Wide(900).Up(70), Skin.Text.Heading.Edged(), "packs.tap").Node;
        // Above the cards: wherever the player presses, he means the one in the middle.
        var press = ui.Button(Fill, Colour.White with { A = 0 });
        press.ClickSound = null;
        stage = ui.Stage();
        var choice = Choice(stage);

        var summary = stage.Child(Fill, "Summary");
        var done = summary.Button(Bottom(96).Wide(420).Up(40), Skin.Gold, "packs.done");
        return new()
        {
            blendeButton = press,
            Bag = bag,
            firstLureCard = cards[0],
            secondLureCard = cards[1],
            Pile = pile,
            Aside = aside,
            Shine = shine,
            tapToOpen = hint,
            mystery = table.Phrase(Bottom(60).Wide(1500).Up(70), Skin.Text.Heading.Edged()),
            News = news,
            newCardStateSwitch = looks,
            Table = table,
            Choice = choice,
            summary = BoosterSummaryLayout.Build(summary, done),
            sellAll = BoosterSummarySellAllView.Build(summary, Spot(1, 0, 330, 240).Inset(0, 0, 50, 46)),
            skipButton = stage.Button(Spot(1, 1, 240, 80).Inset(0, 40, 40, 0), Skin.Blue, "packs.skip"),
            closeButton = done,
        };
    }

    static BoosterCardElement Card(Node table)
    {
        var card = table.Put(BoosterCards.Card, Centre(CardParts.Width, CardParts.Height).Up(-6));
        card.Node.Scale = new(CardScale, CardScale, 1);
        // The whole screen turns it.
        card.cardButton.Node.Active = false;
        return card;
    }

    static CardPile Pile(Node table)
    {
        const int Most = 5;
        var pile = table.Child(Centre(CardParts.Width, CardParts.Height).Along(700).Up(-250), "Pile");
        pile.Scale = new(.56f);
        var cards = new List<Node>();
        for (var i = 0; i < Most; i++)
        {
            var back = pile.Child(Fill, "Back");
            back.Add(new CardBackFace());
            back.Euler = new(0, 0, 9 - 5 * i);
            cards.Add(back);
        }
        pile.Active = false;
        var left = pile.Panel(Spot(1, 1, 110, 84).Inset(0, -30, -30, 0), Skin.Small);
        return pile.Add(
            new CardPile { Cards = cards, Left = left.Text(Fill.Inset(8, 0, 8, 0), Skin.Text.Title.Sized(56)) }
        );
    }

    static PackBag Bag(Node table)
    {
        var place = table.Child(Centre(420, 420), "Pack");
        var bag = place.Child(Fill, "Bag");
        var glow = bag.Child(Fill.Inset(50, 90, 50, 40), "Glow").Add(new CardGlow { Tint = Skin.Sun with { A = 0 } });
        var sparks = place.Child(Centre(10, 10), "Sparks").Add(BoosterCards.Sparks());
        (sparks.Burst, sparks.Speed, sparks.From, sparks.To) = (90, 1000, Colour.White, Skin.Sun with { A = 0 });
        return place.Add(
            new PackBag
            {
                Bag = bag,
                Icon = bag.Image(Fill),
                Glow = glow,
                Sparks = sparks,
            }
        );
    }

    static (Node News, TarnhookStateSwitch Looks) News(Node table)
    {
        var news = table.Child(Top(76).Wide(520).Up(-92), "News");
        var ribbon = news.Ribbon(Fill);
        ribbon.Node.Active = false;
        Node Line(string key)
        {
            var line = ribbon.Node.Parent!.Phrase(
                Fill.Inset(24, 0, 24, 0),
                Skin.Text.Title.Sized(46).Edged(Colour.Hex("#7E4204")),
                key
            );
            return line.Node;
        }
        return (
            news,
            news.Switch("BASIC", "NEW_CARD", "UPGRADABLE", "NEW_CARD_UPGRADABLE")
                .Show(Line("packs.new"), "NEW_CARD")
                .Show(Line("packs.upgradable"), "UPGRADABLE")
                .Show(Line("packs.newAndUpgradable"), "NEW_CARD_UPGRADABLE")
        );
    }

    static PackChoice Choice(Node stage)
    {
        var choice = stage.Child(Fill, "Choice");
        choice.Active = false;
        return choice.Add(
            new PackChoice
            {
                Card = BoosterCards.Card,
                Row = choice.Child(Centre(10, 10), "Row"),
                Info = choice.Phrase(Top(70).Wide(1300).Up(-110), Skin.Text.Title.Edged()),
            }
        );
    }
}
