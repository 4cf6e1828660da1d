#include "engine/system/picture_memory.h"

#include <SDL.h>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>

#include <mutex>

namespace {
constexpr size_t largePage = 2 << 20;

/// Fresh memory comes a page at a time, and the 3500 small ones of a level's place take longer than drawing
/// it.
void* Allocate(size_t size) {
  if (size < largePage / 2) return std::malloc(size);
  const size_t whole = (size + largePage - 1) / largePage * largePage;
  void* block = whole >= size ? std::aligned_alloc(largePage, whole) : nullptr;
  if (block) madvise(block, whole, MADV_HUGEPAGE);
  return block;
}
}  // namespace

void SetUpPictureMemory() {
  static std::once_flag once;
  std::call_once(once, [] {
    SDL_SetMemoryFunctions(Allocate, std::calloc, std::realloc, std::free);
    // Left to itself, each thread that draws would keep room for twice its largest picture.
    mallopt(M_MMAP_THRESHOLD, largePage);
    mallopt(M_TRIM_THRESHOLD, 2 * largePage);
  });
}
#else
void SetUpPictureMemory() {}
#endif
