#pragma once
#include "account/OpenQuestions.h"
#include "shell/Account.h"
#include "shell/Features.h"
#include "shell/URLGamePath.h"
#include "ui/CompoNotify.h"
#include "ui/CompoWithLoading.h"
#include "ui/EmptyNote.h"
#include "ui/Pages.h"

namespace account {

class Profiles;
class FaceBookController;
class GoogleSignInController;

// What lies over a page while it waits: all but its header, or all of it.
struct Cover {
    stage::Rect area{0, 100, 1280, 620};
    base::Time timeOut = std::chrono::seconds(30);
    float dimness = 0;
    ui::EmptyNote* note = nullptr; // where the page stays empty without the answer
};
constexpr Cover wholePage{{0, 0, 1280, 720}, std::chrono::seconds(15), 0.2f};

// What the screens of signing in ask of the program around them.
class AccountHost {
public:
    virtual ~AccountHost() = default;
    virtual shell::Account& account() = 0;
    virtual shell::WebserviceInfo& webserviceInfo() = 0;
    virtual const shell::Features& features() const = 0;
    virtual shell::URLGamePath& urlGamePath() = 0;
    virtual Profiles& profiles() = 0;
    virtual ui::Pages& pages() = 0;             // over all screens
    virtual ui::CompoNotify& compoNotify() = 0; // in front of everything
    virtual std::string text(std::string_view key) const = 0;

    // Shows a message of the club, if there is one.
    void say(const std::string& message);

    // The same when it keeps back what a page shows.
    void refuse(ui::EmptyNote& note, const std::string& message);

    // --- Asking the club, by the name of a request's template.

    // How a page gets what it shows:
    //
    //     host.load(*this, "TOP_USER", {"20"}, {this, &CompoLeaderBoard::take});
    //
    // The page is covered until the answer has come, and the player is told when none comes; the note then
    // offers to load it again. Once the page has closed or waits for something else, an answer is too late,
    // and dropped.
    void load(ui::CompoWithLoading& page, std::string_view name, std::vector<std::string> values,
              base::Call<const base::Json&> onAnswer, const Cover& cover = {});
    // The same for what the player hands in there. Its answer counts, whether he still waits or not.
    void send(ui::CompoWithLoading& page, std::string_view name, std::vector<std::string> values,
              base::Call<const base::Json&> onAnswer, const Cover& cover = {});
    // Without a page that waits. Whatever isn't an answer that can be read is an error, and so is a template
    // that the configuration lacks. A request that is the same at every club can stand in place of the name.
    shell::WebServiceControler ask(std::string_view name, std::vector<std::string> values,
                                   base::Call<const base::Json&> onAnswer, base::Call<> onError = {});
    // The same for what is to show whenever the answer comes. It has to be harmless when asked twice.
    void askUntilAnswered(std::string_view name, std::vector<std::string> values,
                          base::Call<const base::Json&> onAnswer, base::Call<> onLost = {}) {
        openQuestions.ask(name, std::move(values), std::move(onAnswer), std::move(onLost));
    }
    OpenQuestions openQuestions{*this};

    // --- The program around them.

    // Covers the whole program until an answer has come; Root::endLoad() ends that.
    virtual void coverScreen() = 0;
    // Somebody tries to sign in: a configuration that never came is asked for again.
    virtual void prepareSignIn() = 0;
    virtual void loginOK() = 0; // he is signed in: the menu comes
    // The same with an account that was made for playing at once: it is greeted by the sign-in that follows.
    virtual void enterAtOnce() = 0;
    virtual void initializeOfflineGame() = 0;
    virtual void onNewName() = 0; // the player has one now

    // Each is made with its first use.
    virtual FaceBookController& faceBook() = 0;
    virtual GoogleSignInController& google() = 0;

private:
    void askBelowCover(ui::CompoWithLoading& page, std::string_view name, std::vector<std::string> values,
                       base::Call<const base::Json&> onAnswer, const Cover& cover, bool isLateHeard);
};

} // namespace account
