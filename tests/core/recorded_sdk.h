#pragma once

#include <map>
#include <sstream>

#include "core/gsdk.h"
#include "core/singleton.h"
#include "tests/stage.h"

/// The advert and analytics service of a phone, put in its place: it writes down every call with its
/// arguments, and answers what the test tells it to.
class RecordedSdk : public JavaObject {
 public:
  /// Since the last look, as `method(1, "text")`.
  std::vector<std::string> Calls() { return std::exchange(calls, {}); }
  std::map<std::string, Value> answers{{"adAvailable", false}, {"isOppoLeisureChannel", false}};
  std::string failing;  // the method that fails, if any

 private:
  Value Invoke(const std::string& method, const std::vector<Value>& arguments) override {
    std::ostringstream call;
    call << std::boolalpha << method << "(";
    for (size_t i = 0; i < arguments.size(); ++i) {
      call << (i ? ", " : "");
      std::visit([&](const auto& value) { Write(call, value); }, arguments[i]);
    }
    calls.push_back(call.str() + ")");
    if (method == failing) throw std::runtime_error("no " + method);
    return answers[method];
  }
  static void Write(std::ostream& out, const std::string& text) { out << '"' << text << '"'; }
  static void Write(std::ostream& out, const JavaRef&) { out << "object"; }
  static void Write(std::ostream&, std::monostate) {}
  static void Write(std::ostream& out, const auto& value) { out << value; }

  std::vector<std::string> calls;
};

/// A phone whose service is missing, and so has no adverts. Bridge::Connect() brings the desktop back, where
/// there always are some.
inline void ConnectPhoneWithoutAdverts() { Bridge::Connect({}, std::make_shared<RecordedSdk>()); }

/// A stage on a phone.
class PhoneStage : public Stage {
 protected:
  PhoneStage() {
    sdk->answers["getInstance"] = sdk;
    Bridge::Connect([this](const std::string& name) { return asked = name, sdk; },
                    std::make_shared<RecordedSdk>());
  }
  ~PhoneStage() override { sdk->answers.clear(); }
  GSdk& Start() {
    GSdk& gsdk = *Hub().m_GSdk;
    gsdk.Init();
    sdk->Calls();
    return gsdk;
  }

  std::string asked;  // the name of the class that the game looked for
  const std::shared_ptr<RecordedSdk> sdk = std::make_shared<RecordedSdk>();
};
