#pragma once

#include "core/named_enum.h"

/// The screens of the game. A name is also what the analytics call the screen when it opens.
NAMED_ENUM(ViewName, Base, Main, GamePlay, SelectAction, Win, Pause, Failed, GM, Notice, Skip, GetKey,
           SkinReward, Setting, Rotarytable, Store, Hell, HellInfo, HellCoin, HellGuideUI, BoxReward,
           SkinSelect, Guide, Rate = 23, SignInReward, ActionGot, Puzzle, PuzzlePart, LangageTest = 29,
           HelpGuide, GuideChallenge = 33)
