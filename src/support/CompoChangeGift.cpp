/*
 * Shows a web page from which the player can send a picture. The page asks with a command, which
 * opens a dark overlay with two buttons over it. A chosen picture goes to the server through the
 * host, and the answer goes back to the page as a script call. Answers may come after the page was
 * closed, so the later steps ask whether it is still open.
 */
#include "support/CompoChangeGift.h"
#include "base/Text.h"
#include "stage/Clip.h"
#include "stage/Stage.h"
#include "support/PageCommands.h"
#include "ui/Root.h"

namespace support {

using stage::screenHeight, stage::screenWidth;

namespace {
constexpr ui::WebViewController::Area area{130, 117, 1140, 592};
constexpr float pageLeft = 119, buttonX = 540;
} // namespace

CompoChangeGift::CompoChangeGift(menu::MenuHost& host)
    : WebPage(0, area, [&host](const std::string& text) { host.say(text); }), host(host) {
    handlers.onCommand = {this, &CompoChangeGift::onCommand};
    on(ui::Overlay::CLOSED, this, [this] { overlay->visible = false; });
    overlay->visible = false;
    overlay->drawing().rect({pageLeft, 117, screenWidth - pageLeft, screenHeight - 117}, {0x000000, 0.5f});
    // Clicks on the buttons come up to the overlay as well; the check of the target keeps them
    // from closing it.
    overlay->on(stage::Pointer::click, this, [this](base::Event& event) {
        if (event.target.get() == overlay) overlay->visible = false;
    });
    btnCaptureImage->place(buttonX, 324);
    btnBrowseImage->place(buttonX, 420);
    btnCaptureImage->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        picker.showCamera();
    });
    btnBrowseImage->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        picker.browseCamera({this, &CompoChangeGift::upload});
    });
}

// True says that the key was used up by closing the overlay; with no overlay showing, the caller
// gets false and can go on.
bool CompoChangeGift::handleBack() { return std::exchange(overlay->visible, false); }

void CompoChangeGift::onCommand(const ui::WebCommand& command) {
    if (command.name == "UploadImage") {
        // Kept until a picture has been chosen, since upload gets just the picture.
        uploadImageType = base::whole(base::toNumber(command.first));
        return showOverlay();
    }
    // The page goes away first, but the command is still carried out below.
    if (command.name == "loadGame") hide();
    obey(host, command);
}

// It lies over the page, whose picture takes its place meanwhile.
void CompoChangeGift::showOverlay() {
    btnCaptureImage->setText(stage::Clip::caption("take-photo"));
    btnBrowseImage->setText(stage::Clip::caption("choose-picture"));
    overlay->visible = true;
    bringToFront(overlay);
}

void CompoChangeGift::upload(const account::PickImageHelper::Picture& picture) {
    if (!isOpen()) return;
    host.send(
        *this, "UPLOAD_IMAGE",
        {host.account().getUserLoginID(), std::to_string(uploadImageType), picture.name, picture.byteString},
        {this, &CompoChangeGift::onUploadImageComplete}, {.dimness = 0.2f});
}

void CompoChangeGift::onUploadImageComplete(const base::Json& answer) {
    // Comes before the check, or the overlay would still be there when the page is opened again.
    overlay->visible = false;
    if (!isOpen()) return;
    std::string message = base::text(answer, "message");
    if (base::integer(answer, "status") != 1) {
        host.say(message);
        // The numbers are the other way round here: the server's 1 means success, while the page
        // gets 0 for success and 1 for failure.
        return tellPage(1, message);
    }
    tellPage(0, host.urlGamePath().imagePath +
                    base::text(base::element(base::member(answer, "data"), 0), "avatarpath"));
}

void CompoChangeGift::tellPage(int status, const std::string& text) {
    // The text becomes part of a script, so it must be quoted; a quote mark in a message would
    // otherwise end the string early.
    ui::WebViewController::getInstance().loadURL("javascript:UploadImage(" + std::to_string(status) + "," +
                                                 ui::WebViewController::quoted(text) + ")");
}

} // namespace support
