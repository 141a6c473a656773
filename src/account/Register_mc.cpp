#include "account/Register_mc.h"
#include "stage/Page.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace account {

namespace {
constexpr float topmost = 168, foot = 518, row = 78; // without digits it is a row less high
constexpr float digitsTop = 326, buttonTop = 404, plateWidth = 208;
} // namespace

Register_mc::Register_mc(AccountHost& host, SignIn& signIn)
    : Form("BgRegister", topmost), host(host), signIn(signIn) {
    txtUserName = addField("txtUserName", fieldLeft, 92, fieldWidth, "user");
    txtPassword = addField("txtPassword", fieldLeft, 92 + row, fieldWidth, "lock");
    txtDisplayName = addField("txtDisplayName", fieldLeft, 92 + 2 * row, fieldWidth, "name-card");
    txtCapcha = addField("txtCapcha", 270, digitsTop, 242);
    txtUserName->setPlaceholder(host.text("lbUserLogin"));
    txtPassword->setPlaceholder(host.text("lbPassword"));
    txtDisplayName->setPlaceholder(host.text("lbDisplayName"));
    txtCapcha->setPlaceholder(host.text("lbCapchaInput"));
    txtPassword->setMasked(true);
    txtCapcha->filter = "0-9";
    capcha->place(fieldLeft, digitsTop);
    btnRegister = button("btnRegister", {this, &Register_mc::onRegister});
    sendOnReturn({txtUserName, txtPassword, txtDisplayName, txtCapcha}, {this, &Register_mc::onRegister});
}

void Register_mc::appear() {
    for (auto& field : {txtUserName, txtPassword, txtDisplayName, txtCapcha}) field->reset();
    loadCapcha();
    Form::appear();
}

// --- The digits.

void Register_mc::showDigits(bool shown) {
    txtCapcha->visible = capcha->visible = shown;
    float less = shown ? 0 : row;
    y = topmost + less;
    drawing->find<stage::Clip>("frame")->fit(wide, foot - less);
    btnRegister->y = buttonTop - less;
    onResize();
}

// A club that refuses to say what is open may ask for them all the same.
bool Register_mc::areDigitsAsked() const {
    return host.features().IsActiveRegCapcha || host.webserviceInfo().flag("IsActiveRegCapcha");
}

void Register_mc::onConfig() {
    if (isShown() && txtCapcha->visible != areDigitsAsked()) loadCapcha();
}

void Register_mc::loadCapcha() {
    capcha->removeAll();
    capcha->drawing().clear();
    txtCapcha->reset();
    host.prepareSignIn();
    showDigits(areDigitsAsked());
    if (!txtCapcha->visible) return;
    if (call) call->destroy();
    call.emplace(host.webserviceInfo().wsPath());
    call->callWebService({host.webserviceInfo().templateOf("GET_CAPTCHA")}, {this, &Register_mc::takeCapcha});
}

void Register_mc::takeCapcha(const std::string& answer) {
    const Json parsed = base::parseJson(answer).value_or(Json());
    std::vector<std::uint8_t> bytes;
    if (base::integer(parsed, "status") == 1) {
        const Json& first = base::element(base::member(parsed, "data"), 0);
        for (auto& each : base::listOf(first, "base64ImageCapcha"))
            bytes.push_back(static_cast<std::uint8_t>(base::integer(each)));
    }
    auto picture = stage::lasting(stage::Pixels::decode(bytes.data(), bytes.size()));
    if (!picture) return;
    constexpr float high = 60, across = 188, share = 36 / 156.0f;
    capcha->drawing().round({0, 0, plateWidth, high}, 16, 0xEDEDED);
    auto shown = capcha->addNew<stage::Picture>("picture", picture);
    shown->fit(across, across * share);
    shown->place((plateWidth - across) / 2, (high - across * share) / 2);
}

// --- Signing up.

// Says what is wrong first, and where.
bool Register_mc::check() {
    auto hasAccents = [](Field& field) { return ui::StringUtils::checkUnicode(field.text()); };
    struct Rule {
        Field& field;
        bool isBroken;
        const char* reason;
    };
    for (auto& rule : {Rule{*txtUserName, txtUserName->text().empty(), "msgUserInvalid"},
                       {*txtPassword, txtPassword->text().empty(), "msgPasswordInvalid"},
                       {*txtDisplayName, txtDisplayName->text().empty(), "msgDisplayNameInvalid"},
                       {*txtUserName, hasAccents(*txtUserName), "msgUseNameHaveUnicode"},
                       {*txtPassword, hasAccents(*txtPassword), "msgPasswordHaveUnicode"}}) {
        if (!rule.isBroken) continue;
        rule.field.refuse(host.text(rule.reason));
        host.compoNotify().Show(host.text(rule.reason));
        return false;
    }
    if (!txtCapcha->visible || !txtCapcha->text().empty()) return true;
    txtCapcha->refuse(host.text("lbCapchaInput"));
    if (capcha->count() == 0 && !call->isUnderWay()) loadCapcha(); // there was nothing to read
    return false;
}

void Register_mc::onRegister() {
    if (!check()) return;
    stage::Stage::current().setFocus(nullptr);
    signIn.byRegistration({.name = txtUserName->text(),
                           .password = txtPassword->text(),
                           .displayName = txtDisplayName->text(),
                           .digits = txtCapcha->visible ? txtCapcha->text() : ""},
                          {this, &Register_mc::loadCapcha});
}

} // namespace account
