namespace GameEngine.CharaSLG;

/// <summary>The animations of a boss. The animator's parameter "trigger" uses these values.</summary>
internal enum RoleAnimationState
{
    none = -1,
    stand = 1,
    attack = 2,
    skill = 3,
    hit = 4,
    die = 5,
    dizzy = 6,
    win = 7,
    create = 8,
    retreat = 9,
    capture = 10,
    farming = 11,
    walk = 12,
    run = 13,
    attack2 = 21,
    skill2 = 32,
    skill3 = 33,
    skill4 = 34,
    skill5 = 35,
    skill6 = 36,
    skill7 = 37,
    skill8 = 38,
    skill9 = 39,
}
