/*
 * Throws particles at a steady rate, then moves, ages and draws them in world units, so that they
 * stay behind when their object moves. Play only sets the clock and the burst. The throwing
 * happens in Animate, which then moves what flies and removes what has outlived its life. Draw
 * relies on that removal, since it divides by the life.
 */
#include "engine/drawing/particles.h"

COMPONENT(Particles, "particles", "pictures").Offers("Play", &Particles::Play);

namespace {
constexpr Vec2 plain{14, 14};
constexpr size_t mostFlying = 5000;
}  // namespace

void FromScene(const SceneItem& item, Particles::Range& out) {
  if (item.IsNumber()) {
    out = {item, item};
  } else {
    const Vec2 both = item;
    out = {both.x, both.y};
  }
}

void Particles::Enabled() {
  if (startsItself) Play();
}

void Particles::Disabled() {
  flying.clear();
  Stop();
}

void Particles::Play() {
  if (!isPlaying) Begin();
}

void Particles::Begin() {
  isPlaying = true;
  time = 0;
  due = static_cast<float>(burst);  // at the end of the frame: who has made it may still place and colour it
}

void Particles::Throw() {
  // At the limit a throw is lost, not put off: Animate counts it as done.
  if (flying.size() == mostFlying) return;
  const Matrix& world = node.WorldMatrix();
  const Vec2 from{Random::Range(-area.x, area.x) / 2, Random::Range(-area.y, area.y) / 2};
  const float way = direction.Draw() * degreesToRadians;
  const Vec2 flight = Vec2{std::cos(way), std::sin(way)} * speed.Draw();
  flying.push_back({world * from, world.Direction(flight), 0, life.Draw(), turn.Draw(), spin.Draw(),
                    size.Draw(), color, Random::Int(0, static_cast<int>(pictures.size()))});
}

void Particles::Animate() {
  const float passed = Time::Delta();
  if (isPlaying) {
    // The part of this frame that still lies within `seconds`: with 1 second, of which 0.99 are
    // over, a frame of 0.016 counts as 0.01.
    const float left = std::max(0.0f, std::min(passed, seconds - time));
    time += passed;
    // The rest below 1 waits for the next frame: at a rate of 10, frames of 0.016 add 0.16 each,
    // and without a burst the seventh throws one.
    for (due += left * rate; due >= 1; --due) Throw();
    if (time >= seconds) isLooped ? Begin() : Stop();
  }
  const Vec2 gain = node.WorldMatrix().Direction(pull) * passed;
  for (Particle& particle : flying) {
    particle.age += passed;
    particle.speed += gain;
    particle.at += particle.speed * passed;
    particle.turn += particle.spin * passed;
  }
  // A particle with a life of 0 goes here, in the frame that threw it, before Draw could divide by
  // it.
  std::erase_if(flying, [](const Particle& particle) { return particle.age >= particle.life; });
}

void Particles::Draw(Painter& painter) {
  const Matrix& world = node.WorldMatrix();
  // The object's scale without its turn; a particle has its own.
  const Vec2 unit{std::hypot(world.a, world.b), std::hypot(world.c, world.d)};
  for (const Particle& particle : flying) {
    const float age = particle.age / particle.life;
    const float scale = particle.size * (growth.IsEmpty() ? 1 : growth(age));
    const Matrix place = Matrix::Of(particle.at, particle.turn, unit * scale);
    const Color shown = particle.color * Color{1, 1, 1, fading(age)};
    const Sprite* sprite = pictures.empty() ? nullptr : pictures[particle.picture].get();
    const Vec2 size = sprite ? sprite->Size() : plain;
    const Rect over{-size.x / 2, -size.y / 2, size.x, size.y};
    if (sprite) {
      painter.Picture(*sprite, place, over, shown);
    } else {
      painter.Plain(place, over, shown);
    }
  }
}
