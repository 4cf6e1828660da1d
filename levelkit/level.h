#pragma once

// All that a level uses of the engine and the kit: a level's source file includes this and nothing else.
// It is precompiled for levels/.

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>
#include <string>
#include <vector>

#include "core/camera_shake.h"
#include "core/effect_mgr.h"
#include "core/event_mgr.h"
#include "core/game_data_mgr.h"
#include "core/game_language.h"
#include "core/gutil.h"
#include "core/music_mgr.h"
#include "core/tweens.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/curve.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/drawing/line.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/text.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/joint.h"
#include "engine/physics/physics.h"
#include "engine/system/sound.h"
#include "engine/system/time.h"
#include "levelkit/action_easer.h"
#include "levelkit/action_model.h"
#include "levelkit/blast.h"
#include "levelkit/code_entry.h"
#include "levelkit/code_wheels.h"
#include "levelkit/contact_relay.h"
#include "levelkit/dial.h"
#include "levelkit/dynamic_particle.h"
#include "levelkit/game_mgr.h"
#include "levelkit/help_mgr.h"
#include "levelkit/input_item.h"
#include "levelkit/input_mgr.h"
#include "levelkit/item.h"
#include "levelkit/move.h"
#include "levelkit/panel.h"
#include "levelkit/particle_generator.h"
#include "levelkit/people.h"
#include "levelkit/rope.h"
#include "levelkit/skeleton_helpers.h"
