/*
 * Runs the level as a chain of step handlers and timed callbacks that hand over through a few
 * flags. The cover must come off the desk before a battery counts, and each battery's button leads
 * through SwitchOn and a starter method to CheckCellFull. The third instrument to report there
 * sets the volume to 3, starts the repeating riff, sends the guard walking and lets the cage open.
 * From then on SetSound alone writes the volume and updates what shows it, and reaching 5 starts
 * the countdown to PeopleDie. The drum and the picture for the fan run beside this chain.
 */
#include "core/singleton.h"
#include "levelkit/level.h"

/// A band waits for three batteries. Once all of it plays, a cage gives up the button that its loudspeaker
/// lacks, and nobody in the hall survives full volume.
class Action19 : public ActionModel {
 public:
  STEPS(GetCellYellow = 1, UseCellYellow, GetCellOrange, UseCellOrange, GetCellGreen, UseCellGreen, Platform,
        Drum, SoundAdd, SoundMinus, GetSoundAdd, UseSoundAdd, YellowBtn, OrangeBtn, GreenBtn, MixMask, GetPic,
        UsePic)
  Action19() {
    On(Step::MixMask, &Action19::Uncover);
    // A step with MayFail can be tried in vain: OpenPlatform and Louder, for instance, call Done
    // only on the path that counts.
    On(Step::UseCellYellow, &Action19::Insert<Yellow>, MayFail);
    On(Step::UseCellOrange, &Action19::Insert<Orange>, MayFail);
    On(Step::UseCellGreen, &Action19::Insert<Green>, MayFail);
    On(Step::YellowBtn, [this] { SwitchOn(Yellow, "huang", &Action19::PlayMicrophone); });
    On(Step::OrangeBtn, [this] { SwitchOn(Orange, "cheng", &Action19::MoveDrum); });
    On(Step::GreenBtn, [this] { SwitchOn(Green, "lv", &Action19::PlayGuitar); });
    On(Step::Platform, &Action19::OpenPlatform, MayFail);
    On(Step::UseSoundAdd, &Action19::FitSoundAdd, MayFail);
    On(Step::SoundAdd, &Action19::Louder, MayFail);
    On(Step::SoundMinus, [this] { TurnVolume(-1); });
    On(Step::Drum, &Action19::OpenDrum);
    On(Step::UsePic, &Action19::GivePic, MayFail);
  }

  bool HoldsHint(int step) override {
    // The cage gives no hint until the band plays, nor the button until OpenPlatform's half-second
    // delay has brought it out.
    return (step == Step::Platform && !isMivvoFull) ||
           (step == Step::GetSoundAdd && !soundAddItem->IsActive());
  }

  /// The button has met the guard. One that lies on the floor does him no harm.
  void OnTriggerEnterEvent(Collider& button, Node& who) override {
    constexpr float deadlyFall = -20;
    // Falling is negative, so a button at -5 returns here, while one at -20 or faster kills.
    if (button.node.Get<Body>()->velocity.y > deadlyFall) return;
    PlaySound("crash");
    who.Get<People>()->Die();
  }

 private:
  enum Channel { Yellow, Orange, Green };
  static constexpr int maxVolume = 5;

  // -- The desk

  void Uncover() {
    isMixMaskOut = true;
    aniMixMask->Play("aniMixMask");
    PlaySound("whoosh");
  }
  template <Channel channel>
  void Insert() {
    if (DropOn(cellPos[channel], isMixMaskOut)) cell[channel]->node.SetActive(true);
  }
  void SwitchOn(Channel channel, const char* colour, void (Action19::*start)()) {
    cell[channel]->Play(Join("kai_", colour));
    outLine[channel]->Play(Join("zengzhang_", colour));
    PlaySound("electric");
    // The instrument starts 0.8 seconds after the press, so the channel is not yet counted when
    // this returns.
    After(0.8f, start);
  }

  // -- The band

  void PlayMicrophone() {
    microphone->Play("mkf_daiji", true);
    singer->Play("sing_at_stand", true);
    CheckCellFull(Yellow);
  }
  void MoveDrum() {
    // Orange counts only when the drummer arrives and PlayDrum runs, so he may complete the band
    // even if his button was pressed first.
    drummer->InitMove(people9Pos->Position(), 10, "walk2", "idle", {this, &Action19::PlayDrum});
  }
  void PlayDrum() {
    drum->Play("show", true);
    drummer->Play(AnimationType::PlayDrum, true);
    CheckCellFull(Orange);
  }
  void PlayGuitar() {
    guitar->SetActive(false);
    guitarist->Play(AnimationType::Guitar, true);
    CheckCellFull(Green);
  }

  void CheckCellFull(Channel begun) {
    cellState[begun] = true;
    Ease::FadeTo(icons[begun], 1);
    // With Yellow and Green playing, one false is left and this returns; Orange brings the count
    // to 0 and the rest runs.
    if (std::ranges::count(cellState, false)) return;
    isMivvoFull = true;
    mivvo->Play("animation", true);
    platformSpine->Play("unlock");
    platformSpine->Queue("ready", true);
    PlaySound("unlock");
    SetSound(3);
    Every(0, 1.2f, &Action19::PlayRiff);
    guard->InitMove(movePos->Position(), 6);
  }

  // -- The volume

  void OpenPlatform() {
    if (!isMivvoFull) return platformSpine->Play("locked");
    Done();
    platformSpine->Play("open");
    PlaySound("door");
    After(0.5f, [this] { soundAddItem->SetActive(true); });
  }
  void FitSoundAdd() {
    if (DropOn(soundAddPos)) soundAdd->SetActive(true);
  }

  void Louder() {
    TurnVolume(1);
    // From the opening volume of 3 the first press gives 4 and the second gives 5, which completes
    // the step.
    if (soundVolmue == maxVolume) Done();
  }
  void TurnVolume(int by) {
    // The buttons are dead before the band plays, and again at 5, so the countdown in SetSound
    // can't be called off or started twice by turning.
    if (!isMivvoFull || soundVolmue == maxVolume) return;
    PlaySound("switch");
    SetSound(std::max(0, soundVolmue + by));
  }
  void PlayRiff() {
    // The cast keeps the fraction: volume 3 plays at 0.6, where whole numbers would give 0. At
    // volume 0 the timer runs on in silence, so turning up brings the band back.
    if (soundVolmue > 0) Hub().m_MusicMgr->PlayerSound("band", float(soundVolmue) / maxVolume);
    if (soundVolmue == maxVolume) PlaySound("feedback");
  }
  void SetSound(int volume) {
    soundVolmue = volume;
    for (int bar = 0; bar < maxVolume; ++bar) soundValue[bar]->SetActive(bar < volume);
    aniSound->node.SetActive(volume > 0);
    for (const Ref<People>& person : crowd) person->Play(CrowdAt(volume), true);
    // Bars, crowd and aniSound are already set for silence by now; the clips below are numbered
    // from 1.
    if (volume == 0) return soundSpine->HoldAt("vfx_1", 0);
    soundSpine->Play(Join("vfx_", volume), true);
    // Two volumes share a clip: 1 and 2 give 1, 3 and 4 give 2, and 5 gives 3.
    aniSound->Play(Join("19_music_anim", (volume + 1) / 2));
    if (volume == maxVolume) After(3.9f, &Action19::PeopleDie);
  }
  static AnimationType CrowdAt(int volume) {
    if (volume == maxVolume) return AnimationType::Scare;
    return volume >= 3 ? AnimationType::Dancing : AnimationType::Idle;
  }

  void PeopleDie() {
    // The riff repeats until it is cancelled, and Cancel finds it by the same method that
    // CheckCellFull gave to Every.
    Cancel(&Action19::PlayRiff);
    PlaySound("explosion");
    Shake(12);
    picRect->SetActive(false);
    fan->SetScaleX(true);  // who faces the loudspeaker falls away from it
    for (const Ref<People>& person : crowd) {
      person->SetScaleX(true);
      person->Die();
    }
    for (const Ref<People>& person : {guard, fan, singer, drummer, guitarist}) person->Die();
  }

  // -- Side gags

  void OpenDrum() {
    drum->Play("open", false, 1);
    inDrum->SetActive(true);
    PlaySound("spring");
  }

  void GivePic() {
    if (!DropOn(picRect)) return;
    picRect->SetActive(false);
    heldPic->SetActive(true);
    fan->PlayFace(FaceType::xin);
    Pace();
  }
  void Pace() {
    // The flag starts false and flips before it is read, so the first run goes left. Swoon calls
    // back here a second after each arrival, which keeps him running to and fro.
    isFanGoingLeft = !isFanGoingLeft;
    fan->InitMove((isFanGoingLeft ? leftPos : rightPos)->Position(), 10, "run2", "idle",
                  {this, &Action19::Swoon});
  }
  void Swoon() {
    fan->PlayFace(FaceType::xin);
    After(1, &Action19::Pace);
  }

  // The lists of the desk go by Channel.
  Ref<ClipPlayer> aniMixMask = Scene("aniMixMask");
  std::vector<Ref<Node>> cellPos = Scene("cellPos");
  std::vector<Ref<ClipPlayer>> cell = Scene("cell");  // a battery in its place, with its button
  std::vector<Ref<ClipPlayer>> outLine = Scene("outLine");
  std::vector<Ref<Node>> icons = Scene("icons");  // on the display
  // Indexed by Channel, so a new channel needs a bigger array as well as an entry in each desk
  // list.
  std::array<bool, 3> cellState{};                // its instrument plays
  bool isMixMaskOut = false;

  Ref<People> singer = Scene("singer"), drummer = Scene("drummer"), guitarist = Scene("guitarist");
  Ref<Skeleton> microphone = Scene("microphone"), drum = Scene("drum");
  Ref<Node> guitar = Scene("guitar"), people9Pos = Scene("people9Pos");  // the drummer's place
  Ref<Skeleton> mivvo = Scene("mivvo");                                  // the display
  bool isMivvoFull = false;                                              // all three play

  Ref<Skeleton> platformSpine = Scene("platformSpine");  // the cage
  Ref<Skeleton> soundSpine = Scene("soundSpine");        // the loudspeaker
  Ref<Node> soundAddItem = Scene("soundAddItem"), soundAddPos = Scene("soundAddPos"),
            soundAdd = Scene("soundAdd");
  // SetSound indexes this up to maxVolume - 1, so the scene must supply at least five bars.
  std::vector<Ref<Node>> soundValue = Scene("soundValue");
  Ref<ClipPlayer> aniSound = Scene("aniSound");
  std::vector<Ref<People>> crowd = Scene("crowd");
  Ref<People> guard = Scene("guard");
  Ref<Node> movePos = Scene("movePos");  // under the cage
  int soundVolmue = 0;

  Ref<People> fan = Scene("fan");
  Ref<Node> picRect = Scene("picRect"), heldPic = Scene("heldPic"), inDrum = Scene("inDrum");
  Ref<Node> leftPos = Scene("leftPos"), rightPos = Scene("rightPos");
  bool isFanGoingLeft = false;
};
COMPONENT(Action19);
