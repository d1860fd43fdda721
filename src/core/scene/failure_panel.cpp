/*
 * Builds a question out of plain boxes and labels, waits for one of its two buttons and takes it
 * down again. Ask picks the words by language, AddQuestion makes the nodes under a persistent
 * root, and the buttons write into the Question component that Ask watches. AskRetry is the
 * variant whose second way out ends the program. The tables are indexed by the enumerations'
 * numbers, so their order has to match.
 */
#include "core/scene/failure_panel.hpp"

#include "core/service_info.hpp"
#include "engine/ui/widgets.hpp"

namespace {

// There may be no style sheet yet, so these are its colours once more.
const Color Shade = Color::Hex(0x10161f99), Panel = Color::Hex(0x19222eff), Line = Color::Hex(0x34475cff),
            Raised = Color::Hex(0x2b3b4eff), Act = Color::Hex(0xf0b24aff), OnAct = Color::Hex(0x241a06ff),
            Ink = Color::Hex(0xeef3f8ff), Soft = Color::Hex(0xb7c5d3ff);

struct Words {
  const char *english, *korean, *french;
  // Every language but Korean and French gets English.
  std::string Now() const {
    auto language = Managers::ServiceInfo().Language();
    return language == Defines::SystemLanguage::Korean ? korean
           : language == Defines::SystemLanguage::French ? french
                                                         : english;
  }
};
constexpr Words Again{"Try again", "다시 시도", "Réessayer"};
constexpr Words Others[] = {  // by FailurePanel::Otherwise
    {"Quit", "종료", "Quitter"},
    {"Go back", "돌아가기", "Revenir"},
    {"Not now", "나중에", "Plus tard"}};
constexpr Words Failures[] = {  // by FailurePanel::What; the first line is the title
    {"The game's service does not answer.\nPlease check your connection.",
     "게임 서비스가 응답하지 않습니다.\n인터넷 연결을 확인해 주세요.",
     "Le service du jeu ne répond pas.\nVérifiez votre connexion."},
    {"The game's content could not be loaded.\nPlease check your connection.",
     "게임 데이터를 불러오지 못했습니다.\n인터넷 연결을 확인해 주세요.",
     "Le contenu du jeu n'a pas pu être chargé.\nVérifiez votre connexion."},
    {"The sign-in scene could not be loaded.", "로그인 화면을 불러오지 못했습니다.",
     "L'écran de connexion n'a pas pu être chargé."},
    {"The training field could not be entered.", "훈련장에 들어가지 못했습니다.",
     "Impossible d'entrer dans le terrain d'entraînement."},
    {"The next scene could not be loaded.", "다음 장면을 불러오지 못했습니다.", "La scène suivante n'a pas pu être chargée."},
    {"This could not be downloaded.\nPlease check your connection.",
     "다운로드하지 못했습니다.\n인터넷 연결을 확인해 주세요.", "Le téléchargement a échoué.\nVérifiez votre connexion."},
    {"There is no room for it on this device.\nPlease free some storage.",
     "기기의 저장 공간이 부족합니다.\n공간을 확보해 주세요.",
     "Il n'y a plus de place sur cet appareil.\nLibérez de l'espace de stockage."}};

Image& AddBox(Node& parent, const char* name, Color color, float corner) {
  auto& box = parent.AddChild(name).Add<Image>();
  box.color = color;
  box.corner = corner;
  return box;
}
Label& AddText(Node& parent, const char* name, const std::string& text, Color color, float size) {
  auto& label = parent.AddChild(name).Add<Label>();
  // Fills its parent at first; callers with a smaller place for it set the rect again.
  label.rect().Stretch();
  label.text = text;
  label.color = color;
  label.fontSize = size;
  return label;
}
Button& AddButton(Node& parent, const Words& words, float x, Color color, Color ink) {
  // The node is named by the English words whatever is shown, so its name doesn't change with the
  // language.
  auto& box = AddBox(parent, words.english, color, 10);
  box.rect().Place({0.5f, 0}, {x, 24}, {270, 48});
  AddText(box.node(), "Text", words.Now(), ink, 17).bold = true;
  return box.node().Add<Button>();
}

// Empty until a button is pressed. It sits on the panel's root, so finding it means that a panel
// is up, and destroying its node removes everything.
struct Question : Component { std::optional<bool> answer; };

// The first line says what has happened, the others why.
Question& AddQuestion(const std::string& what, const Words& otherwise) {
  auto& root = Scene::Persistent().AddRoot("FailurePanel");
  root.Add<Canvas>().sortingOrder = 1000;
  AddBox(root, "Shade", Shade, 0).rect().Stretch();
  auto& window = AddBox(root, "Window", Panel, 16);
  window.rect().Place({0.5f, 0.5f}, {0, 0}, {600, 260});
  auto& edge = AddBox(window.node(), "Edge", Line, 16);
  edge.rect().Stretch();
  edge.frame = 1;
  // With no line break the whole text is the title: end is then the size, and the min further down
  // keeps substr from starting past it, which would throw.
  auto end = std::min(what.find('\n'), what.size());
  auto& title = AddText(window.node(), "Title", what.substr(0, end), Ink, 22);
  title.rect().Stretch(24, 180, 24, 20);
  title.bold = true;
  auto& text = AddText(window.node(), "Text", what.substr(std::min(end + 1, what.size())), Soft, 17);
  text.rect().Stretch(24, 84, 24, 80);
  text.autoSize = true;  // it may name several files
  text.minSize = 13;
  text.maxSize = 17;
  auto& question = root.Add<Question>();
  // At -141 and 141 with a width of 270, the two buttons leave a gap of 12 between them.
  AddButton(window.node(), otherwise, -141, Raised, Ink).clicked.Subscribe(&question, [&question] {
    question.answer = false;
  });
  AddButton(window.node(), Again, 141, Act, OnAct).clicked.Subscribe(&question, [&question] {
    question.answer = true;
  });
  return question;
}

}  // namespace

bool FailurePanel::Asks() { return Scene::FindFirst<Question>(); }
Task<bool> FailurePanel::Ask(What what, Otherwise otherwise, std::string details) {
  auto& words = Failures[int(what)];
  // Logged before the details may be dropped, so the log has them whatever language the player
  // reads.
  LogWarning("{} {}", words.english, details);
  if (words.Now() != words.english) details.clear();  // they are in English
  struct Shown {  // also ends with a task that is dropped: the scene that asks may begin anew meanwhile
    Handle<Question> question;
    ~Shown() { if (question) question->node().Destroy(); }
  } shown{&AddQuestion(words.Now() + "\n" + details, Others[int(otherwise)])};
  // A panel that was destroyed from elsewhere ends the wait as well and counts as false; AskRetry
  // then quits.
  co_await Until([&] { return !shown.question || shown.question->answer; });
  co_return shown.question && *shown.question->answer;
}
Task<bool> FailurePanel::AskRetry(What what, std::string details) {
  bool again = co_await Ask(what, Otherwise::Quit, std::move(details));
  // The answer is still handed on after this, so a caller has to handle false.
  if (!again) Loop::Quit();
  co_return again;
}
