using Tarnhook.Features.Profile;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Inbox;

/// <summary>What waits for an answer, by kind. Each feature brings the panel of its own.</summary>
public enum InboxTabs
{
    Messages = 0,
    Invite = 1,
    LiveChat = 2,
    Friends = 3,
    Coupons = 4,
}

/// <summary>The player's post. As long as there are only letters, there is nothing to choose.</summary>
public sealed class InboxTabView : BaseView<PlayerProfileModel>
{
    public required TabPages pages;

    public static readonly Template<InboxTabView> Page = new(
        "inbox/tab",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            // Beside the tabs of the profile there is room.
            return new()
            {
                pages = ui.Add(
                    new TabPages
                    {
                        Tabs = ui.Put(TabButtons.Row, Spot(1, 1, 600, 76).Turn(1, .5f).Up(92)),
                        Room = ui.Child(Fill, "Page"),
                    }
                ),
            };
        }
    )
    {
        Open = Examples.In(game => game.PlayerManager.OpenMyProfile(ProfileTabs.Inbox)),
    };
}

/// <inheritdoc cref="InboxTabView"/>
public sealed class InboxTabController : BaseController<InboxTabView, PlayerProfileModel, ProfileContext>
{
    string[] shown = [];

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.InboxManager.PanelsChanged, ShowPanels);
    }

    /// <summary>Meanwhile something may have come, or the last of a kind may be gone.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        ShowPanels();
    }

    void ShowPanels()
    {
        var panels = Context.Game.InboxManager.Panels(Model).ToList();
        string[] ids = [.. panels.Select(panel => panel.Id)];
        var wanted = Context.Game.InboxManager.TakeWantedTab();
        if (shown.SequenceEqual(ids))
        {
            if (ids.Contains(wanted))
                View.pages.Selected.Value = wanted!;
            return;
        }
        var before = wanted ?? View.pages.Selected.Value;
        shown = ids;
        View.pages.Tabs.Node.Active = panels.Count > 1;
        // Beside those of the profile there is room for three and a half.
        View.pages.Tabs.Node.Scale = new(Math.Min(1, 3.5f / panels.Count));
        View.pages.Change(this, panels, ids.Contains(before) ? before : null);
    }
}
