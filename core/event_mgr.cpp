/*
 * Keeps a list of listeners for each event and calls them in turn when it is raised. AddEvent and
 * RemoveEvent change the lists; DisEvent walks one and notes the event in `raising` meanwhile. As
 * long as it is noted there, listeners that are gone stay in the list, since clearing them out
 * would shift the index of the walk.
 */
#include "core/event_mgr.h"

#include <algorithm>

#include "core/singleton.h"
#include "engine/scene/loop.h"
#include "engine/system/log.h"

void EventCallBack::operator()(EventName id, const Payload& param) const {
  struct Call {
    EventName id;
    const Payload& param;
    void operator()(const Callback<>& call) const { call(); }
    void operator()(const Callback<const Payload&>& call) const { call(param); }
    void operator()(const Callback<EventName, const Payload&>& call) const { call(id, param); }
  };
  // The type held by the variant picks the overload, so a function gets just the arguments it
  // takes.
  std::visit(Call{id, param}, call);
}

Ref<Object> EventCallBack::Receiver() const {
  return std::visit([](const auto& any) { return any.Receiver(); }, call);
}

namespace {
bool IsGone(const EventCallBack& listener) { return !listener.Receiver(); }
}  // namespace

void EventMgr::AddEvent(EventName id, EventCallBack listener) {
  auto& listeners = m_DicEvent[id];
  // Here, too, since some events are never raised.
  if (!IsRaising(id)) std::erase_if(listeners, IsGone);
  if (std::ranges::count(listeners, listener)) return Log("请勿重复添加");
  listeners.push_back(std::move(listener));
}

void EventMgr::RemoveEvent(EventName id, const EventCallBack& listener) {
  const auto listeners = m_DicEvent.find(id);
  if (listeners != m_DicEvent.end()) {
    const auto found = std::ranges::find(listeners->second, listener);
    if (found != listeners->second.end()) {
      listeners->second.erase(found);
      if (listeners->second.empty()) m_DicEvent.erase(listeners);
      return;
    }
  }
  Log("未找到此事件-", NameOf(id));
}

void EventMgr::DisEvent(EventName id, const Payload& param) {
  // Looked up anew at each step: a listener may remove the last entry, which erases the list from
  // the map and would leave a kept pointer dangling.
  const auto listeners = [&]() -> std::vector<EventCallBack>* {
    const auto found = m_DicEvent.find(id);
    return found == m_DicEvent.end() ? nullptr : &found->second;
  };
  // Listeners that are gone may only leave the list while nobody walks it.
  if (auto* list = listeners(); list && !IsRaising(id)) {
    std::erase_if(*list, IsGone);
    if (list->empty()) m_DicEvent.erase(id);
  }
  raising.push_back(id);
  for (size_t i = 0; listeners() && i < listeners()->size(); ++i) {
    const EventCallBack listener = (*listeners())[i];  // the list may grow under the call
    if (const Ref<Object> receiver = listener.Receiver())
      Loop::Guard(*receiver, NameOf(id).c_str(), [&] { listener(id, param); });
  }
  // Raises nest like calls, so the last entry is the one pushed above. When an event is raised
  // within itself, the outer entry keeps IsRaising true after the inner one is gone.
  raising.pop_back();
}

bool EventMgr::IsRaising(EventName id) const { return std::ranges::count(raising, id) > 0; }

void Raise(EventName id, const Payload& param) { Hub().m_EventMgr->DisEvent(id, param); }
