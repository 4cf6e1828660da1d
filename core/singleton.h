#pragma once

#include <memory>

#include "core/event_mgr.h"
#include "engine/scene/node.h"

class AndroidMoble;
class GSdk;
class GameDataMgr;
class GameLanguage;
class MusicMgr;
class GameMgr;
class InputMgr;
class PlayerPrefsMgr;
class SmallAdMgr;
class TableMgr;
class TaskDataMgr;
class TimeUtil;
class UIManager;

/// The hub of the running game: every manager is reached through it, made when first used, and lives as long
/// as the hub: `Hub().m_MusicMgr->PlayerBoy()`. To use a manager include its header, too.
class Singleton : public Component {
 public:
  /// The one hub, made on first use where no scene holds one.
  static Singleton& Instance();
  Singleton();
  void Created() override;

  /// Starts the services and opens the first screen, one step a frame. The loading screen calls it once.
  void StartProgress();
  /// While the start runs.
  bool IsLoading = false;

  /// A manager that is a plain object.
  template <class T>
  class Plain {
   public:
    T& operator*() const {
      if (!manager) manager = std::make_shared<T>();
      return *manager;
    }
    T* operator->() const { return &**this; }

   private:
    mutable std::shared_ptr<T> manager;
  };

  /// A manager that is a component of an object of its own below the hub's.
  template <class T>
  class Child {
   public:
    explicit Child(const char* name) : name(name) {}
    T& operator*() const {
      if (!manager) {
        const Ref<Node> object = Node::Create(name, Instance().node);
        object->SetActive(false);  // so that it can be reached here when its created callback runs
        manager = object->Add<T>();
        object->SetActive(true);
      }
      return *manager;
    }
    T* operator->() const { return &**this; }

   private:
    const char* name;
    mutable Ref<T> manager;
  };

  Plain<EventMgr> m_EventMgr;
  Plain<PlayerPrefsMgr> m_PlayerPrefsMgr;
  Plain<GameDataMgr> m_GameDataMgr;
  Plain<TaskDataMgr> m_TaskDataMgr;  // also TaskMgr::m_TaskDataMgr
  Plain<TableMgr> tables;            // see TableMgr::Instance
  Plain<GameLanguage> m_GameLanguage;
  Plain<UIManager> m_UIMgr;

  // These names are fixed: the advert service sends its answers to "GSdk".
  Child<GSdk> m_GSdk{"GSdk"};
  Child<MusicMgr> m_MusicMgr{"MusicMgr"};
  Child<TimeUtil> m_TimeUtil{"TimeUti"};
  Child<GameMgr> m_GameMgr{"GameMgr"};
  Child<InputMgr> m_InputMgr{"InputMgr"};
  Child<AndroidMoble> m_AndroidMoble{"AndroidMoble"};
  Child<SmallAdMgr> m_SmallAdMgr{"SmallAdMgr"};

 private:
  Routine LoadAsset();
};

inline Singleton& Hub() { return Singleton::Instance(); }
