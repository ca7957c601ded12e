using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear.Packs;

/// <summary>How the opening of a pack looks: on the planks of the boat, with the light on one card.</summary>
static class BoosterCardsLayout
{
    const float CardScale = 1.4f;

    /// <summary>The card that is looked at, above the open pack.</summary>
    const float CardUp = 118;

    /// <summary>Where they begin.</summary>
    const float Planks = .66f;
    static readonly At box = Centre(PackBox.Width, PackBox.Height).Up(-352);

    [Window(typeof(BoosterCardsState))]
    public static readonly Template<BoosterCardsWindow> Window = new("packs/open", Build)
    {
        Open = Examples.Window<BoosterCardsState, ClaimableRewardPartModel>(game =>
            game.RewardManager.Create(game.Reward()).Boosters[0]
        ),
    };

    /// <summary>The same window, where the player keeps one of several cards.</summary>
    public static readonly Template<BoosterCardsWindow> Choosing = new("packs/choice", Build)
    {
        PicturedAfter = 6,
        Open = Examples.In(game =>
        {
            var reward = game.Reward();
            var several = new ClaimableRewardSingleDraftLures { draftId = 1, amount = 7 };
            several.lures.AddRange(
                game.PlayerManager.Player.Backpack.Lures.Where(lure => lure.Rarity == Content.LureRarity.LEGENDARY)
                    .Take(3)
                    .Select(lure => new ClaimableRewardSingleDraftLureInfo { lureId = lure.Id })
            );
            reward.boosters[0].draftLures.Add(several);
            game
                .GameStateMachine.ChangeState<BoosterCardsState, ClaimableRewardPartModel>(
                    game.RewardManager.Create(reward).Boosters[0]
                )
                .AsksOnly = true;
        }),
    };

    static BoosterCardsWindow Build(Node ui)
    {
        ui.Ground(Fill, Ground.Deck).Line = Planks;
        var dusk = ui.Box(Fill, Skin.Ink with { A = 0 });
        dusk.CatchesPointer = false;
        var stage = ui.Stage();

        var table = stage.Child(Fill, "Table");
        var shine = table.Rays(Centre(1500, 1500).Up(CardUp), Skin.Sun with { A = 0 });
        shine.Node.TurnsOnce(shine);
        var pile = Pile(table);
        var aside = table.Child(Centre(10, 10).Along(-790).Up(-300), "Aside");
        var inside = PackBox.BuildInside(table, box);
        var cards = new[] { Card(table), Card(table) };
        var pack = PackBox.Build(table, box, inside);
        var (news, looks) = News(table);
        var hint = table.Phrase(Top(70).Wide(900).Up(-26), Skin.Text.Title.Edged(), "packs.tap").Node;
        // Above the cards: wherever the player presses, he means the one in the middle.
        var press = ui.Button(Fill, Colour.White with { A = 0 });
        press.ClickSound = null;
        stage = ui.Stage();
        var choice = Choice(stage);

        var summary = BoosterSummaryLayout.Build(stage.Child(Fill, "Summary"));
        return new()
        {
            blendeButton = press,
            Box = pack,
            Dusk = dusk,
            firstLureCard = cards[0],
            secondLureCard = cards[1],
            Pile = pile,
            Aside = aside,
            Shine = shine,
            tapToOpen = hint,
            mystery = table.Text(Bottom(60).Wide(1500).Up(4), Skin.Text.Heading.Edged()),
            News = news,
            newCardStateSwitch = looks,
            Table = table,
            Choice = choice,
            summary = summary,
            skipButton = stage.Button(Spot(1, 1, 240, 80).Inset(0, 40, 40, 0), Skin.Blue, "packs.skip"),
            closeButton = summary.Done,
        };
    }

    static BoosterCardElement Card(Node table)
    {
        var card = table.Put(BoosterCards.Card, Centre(CardParts.Width, CardParts.Height).Up(CardUp));
        card.Node.Scale = new(CardScale, CardScale, 1);
        // The whole screen turns it.
        card.cardButton.Node.Active = false;
        return card;
    }

    static CardPile Pile(Node table)
    {
        const int Most = 3;
        var pile = table.Child(Centre(CardParts.Width, CardParts.Height).Along(790).Up(-280), "Pile");
        pile.Scale = new(.42f);
        var cards = new List<CardBackFace>();
        for (var i = 0; i < Most; i++)
        {
            var back = pile.Child(Fill, "Back");
            back.Euler = new(0, 0, 7 - 5 * i);
            cards.Add(back.Add(new CardBackFace()));
        }
        pile.Active = false;
        return pile.Add(
            new CardPile
            {
                Cards = cards,
                Left = pile.Text(Bottom(120).Wide(620).Up(-130), Skin.Text.Title.Sized(96).Edged()),
            }
        );
    }

    static (Node News, TarnhookStateSwitch Looks) News(Node table)
    {
        var news = table.Child(Top(90).Wide(900).Up(-16), "News");
        Node Line(string key) => news.Phrase(Fill, Skin.Text.Praise.Sized(76).Edged(Colour.Hex("#7E4204")), key).Node;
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
                Row = choice.Child(Centre(10, 10).Up(46), "Row"),
                Info = choice.Phrase(Top(70).Wide(1300).Up(-110), Skin.Text.Title.Edged()),
            }
        );
    }
}
