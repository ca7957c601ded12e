using System.Globalization;

namespace Tarnhook.Features.Tutorials;

/// <summary>What features tell about themselves so that hints can follow the player.</summary>
public static class ArrowVariables
{
    public const string VILLAGE_TUTORIAL_QUEST_TYPE = "village.tutorial_quest_type";
    public const string VILLAGE_TUTORIAL_QUEST_TARGET = "village.tutorial_quest_target";
    public const string VILLAGE_BUILD_PANEL_IS_OPEN = "village.build_panel.is_open";
    public const string VILLAGE_HOUSE_UPGRADE_PANEL_IS_OPEN = "village.house_upgrade_panel.is_open";
    public const string VILLAGE_HOUSE_UPGRADE_PANEL_HOUSE_ID = "village.house_upgrade_panel.house_id";
    public const string VILLAGE_HOUSE_BUTTONS_IS_OPEN = "village.house.buttons.is_open";
    public const string VILLAGE_HOUSE_BUTTONS_HOUSE_ID = "village.house.buttons.house_id";
    public const string VILLAGE_HOUSE_IN_BUILD = "village.house_in_build";
    public const string VILLAGE_HOUSE_IN_UPGRADE = "village.house_in_upgrade";
    public const string VILLAGE_LAB_IS_OPEN = "village.lab.is_open";
    public const string VILLAGE_LAB_DURING_DRAW = "village.lab.during_draw";
    public const string VILLAGE_LAB_DURING_CHOOSE = "village.lab.during_choose";
    public const string VILLAGE_LAB_ANY_BAIT_CHOOSEN = "village.lab.any_bait_choosen";
    public const string VILLAGE_LIBRARY_IS_OPEN = "village.library.is_open";
    public const string VILLAGE_LIBRARY_UPGRADE_PANEL_IS_OPEN = "village.library.upgrade_panel.is_open";
    public const string VILLAGE_WORKSHOP_IS_OPEN = "village.workshop.is_open";
    public const string VILLAGE_WORKSHOP_CHOSE_ITEM_REWARD_ID = "village.workshop.chosen_item_reward_id";
    public const string VILLAGE_QUEST_TO_POINT_AT = "village.quest_to_point_at";
    public const string LESSON_IS_POINTING = "lesson.is_pointing";
    public const string MAINSCREEN_BAIT_BAG_IS_OPEN = "mainscreen.bait_bag.is_open";
    public const string MAINSCREEN_BAIT_BAG_IS_SELECTED = "mainscreen.bait_bag.is_selected";

    /// <summary>Two numbers.</summary>
    public const string PLAYER_LEVEL = "player.level",
        PLAYER_LURE_UPGRADES = "player.lure_upgrades";

    /// <summary>A number: the level of a house.</summary>
    public static string VILLAGE_HOUSE_LEVEL(string houseId) => $"village.house.{houseId}.level";
}

/// <summary>What the variables are before any feature has told one. A hint can only compare what is there.</summary>
public static class ArrowVariableInitialValues
{
    /// <summary>Empty at first.</summary>
    public static readonly string[] STRINGS =
    [
        ArrowVariables.VILLAGE_TUTORIAL_QUEST_TYPE,
        ArrowVariables.VILLAGE_TUTORIAL_QUEST_TARGET,
        ArrowVariables.VILLAGE_HOUSE_UPGRADE_PANEL_HOUSE_ID,
        ArrowVariables.VILLAGE_HOUSE_BUTTONS_HOUSE_ID,
        ArrowVariables.VILLAGE_HOUSE_IN_BUILD,
        ArrowVariables.VILLAGE_HOUSE_IN_UPGRADE,
        ArrowVariables.VILLAGE_WORKSHOP_CHOSE_ITEM_REWARD_ID,
        ArrowVariables.VILLAGE_QUEST_TO_POINT_AT,
    ];

    /// <summary>False at first.</summary>
    public static readonly string[] BOOLS =
    [
        ArrowVariables.LESSON_IS_POINTING,
        ArrowVariables.VILLAGE_BUILD_PANEL_IS_OPEN,
        ArrowVariables.VILLAGE_HOUSE_UPGRADE_PANEL_IS_OPEN,
        ArrowVariables.VILLAGE_HOUSE_BUTTONS_IS_OPEN,
        ArrowVariables.VILLAGE_LAB_IS_OPEN,
        ArrowVariables.VILLAGE_LAB_DURING_DRAW,
        ArrowVariables.VILLAGE_LAB_DURING_CHOOSE,
        ArrowVariables.VILLAGE_LAB_ANY_BAIT_CHOOSEN,
        ArrowVariables.VILLAGE_LIBRARY_IS_OPEN,
        ArrowVariables.VILLAGE_LIBRARY_UPGRADE_PANEL_IS_OPEN,
        ArrowVariables.VILLAGE_WORKSHOP_IS_OPEN,
        ArrowVariables.MAINSCREEN_BAIT_BAG_IS_OPEN,
        ArrowVariables.MAINSCREEN_BAIT_BAG_IS_SELECTED,
    ];
}

/// <summary>Values by name, each as a text and as a number.</summary>
public sealed class ArrowVariableLibrary
{
    readonly Dictionary<string, ArrowVariableModel> variables = [];

    public void SetValue(string name, string value) => variables[name] = new(value);

    public void SetValue(string name, int value) => variables[name] = new(value);

    public void SetValue(string name, bool value) => SetValue(name, value ? "true" : "false");

    public void ClearValue(string name) => variables.Remove(name);

    public void Clear() => variables.Clear();

    public bool HasValue(string name) => variables.ContainsKey(name);

    public bool HasStringValue(string name) => HasValue(name);

    public bool HasIntValue(string name) => variables.TryGetValue(name, out var variable) && variable.IsInt;

    public string? GetString(string name, string? defaultValue) =>
        variables.TryGetValue(name, out var variable) ? variable.String : defaultValue;

    public int GetInt(string name, int defaultValue) =>
        variables.TryGetValue(name, out var variable) ? variable.Int : defaultValue;

    public List<KeyValuePair<string, string>> GetAllVariablesDebug() =>
        [.. variables.Select(each => KeyValuePair.Create(each.Key, each.Value.String))];
}

/// <summary>One value. Its other form is made when it is first asked for, as views ask in every frame.</summary>
public sealed class ArrowVariableModel
{
    string? text;
    int number;
    bool? isInt;

    public ArrowVariableModel(string value) => text = value;

    public ArrowVariableModel(int value) => (number, isInt) = (value, true);

    public string String => text ??= number.ToString(CultureInfo.InvariantCulture);

    /// <summary>A text that is no number counts as 0.</summary>
    public int Int => IsInt ? number : 0;
    public bool IsInt =>
        isInt ??= int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number);
}
