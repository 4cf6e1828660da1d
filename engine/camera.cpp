/*
 * Each new camera makes itself the one that Main() returns.
 */
#include "engine/camera.h"

#include "engine/scene.h"

COMPONENT(Camera);

namespace {
Ref<Camera> main;
}

Camera::Camera() { ::main = this; }
Ref<Camera> Camera::Main() { return ::main; }
