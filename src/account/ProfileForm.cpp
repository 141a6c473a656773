#include "account/ProfileForm.h"
#include "shell/LanguageManager.h"
#include "shell/WebServiceControler.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace account {

namespace {
constexpr float wide = 720, edge = 48, rowHigh = 76, fieldLeft = 190,
                fieldWidth = wide - 2 * edge - fieldLeft;
} // namespace

ProfileForm::ProfileForm(AccountHost& host) : UpdateProfilePanel(wide), host(host) {
    btnUpdateProfile->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        confirm();
    });
}

void ProfileForm::show(base::Call<> onFinish) {
    callBackUpdateProfileFinish = std::move(onFinish);
    container->removeAll();
    fields.clear();
    foot = 0;
    float top = warn(build());
    sendOnReturn(fields, {this, &ProfileForm::confirm});
    container->place(edge, top);
    btnUpdateProfile->place(edge + fieldLeft, top + foot + 4);
    slideIn(top + foot + 114);
}

Ref<Field> ProfileForm::addRow(const std::string& title, const std::string& name) {
    stage::TextStyle style{.size = 20, .color = {0xC4D0DC}};
    auto label = container->addNew<stage::Text>("lbTitle", title, style);
    label->setField(fieldLeft - 14, stage::Overflow::shrink);
    label->place(0, foot + 37.5f - label->baseline());
    auto field = container->addNew<Field>(name, fieldWidth, "");
    field->place(fieldLeft, foot);
    fields.push_back(field);
    foot += rowHigh;
    return field;
}

bool ProfileForm::isWrong(Field& field, bool isBroken, const char* reason) {
    if (!isBroken) return false;
    field.refuse(host.text(reason));
    host.say(host.text(reason));
    return true;
}

void ProfileForm::send(std::string_view name, std::vector<std::string> values,
                       base::Call<const base::Json&> onTaken) {
    wait();
    shell::WebServiceControler call(host.webserviceInfo().wsPath());
    call.callWebService({host.webserviceInfo().templateOf(name), std::move(values)},
                        {this,
                         [this, onTaken](const std::string& answer) {
                             onAnswer(base::parseJson(answer).value_or(base::Json()), onTaken);
                         }},
                        {this, [this](const std::string&, const std::string&) { onAnswer({}, {}); }});
}

void ProfileForm::wait() {
    stage::Stage::current().setFocus(nullptr);
    isSending = true;
    host.coverScreen();
}

void ProfileForm::onAnswer(const base::Json& answer, const base::Call<const base::Json&>& onTaken) {
    if (base::integer(answer, "Result") != 1) {
        giveUp();
        return host.say(answer.is_object() ? base::text(answer, "Message")
                                           : shell::TextContentConstants::CANNOT_LOAD_WS);
    }
    onTaken(answer);
    finish();
}

void ProfileForm::finish() {
    if (!isSending) return; // he has closed the dialog meanwhile, and perhaps opened it again
    giveUp();
    auto onFinish = std::exchange(callBackUpdateProfileFinish, {});
    hide();
    onFinish();
}

// What he has sent still counts when its answer comes.
void ProfileForm::giveUp() {
    if (std::exchange(isSending, false)) ui::Root::current().endLoad();
}

void ProfileForm::hide() {
    giveUp();
    stage::Stage::current().setFocus(nullptr);
    UpdateProfilePanel::hide();
}

void ProfileForm::putAway() {
    giveUp();
    UpdateProfilePanel::putAway();
}

} // namespace account
