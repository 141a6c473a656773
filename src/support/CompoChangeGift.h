#pragma once
#include "account/PickImageHelper.h"
#include "menu/MenuHost.h"
#include "ui/PlateButton.h"
#include "ui/WebPage.h"

namespace support {

using stage::Ref;

// A page of the club that can do more than others: start a game, open the store, and ask the player for a
// picture, which he chooses while the page waits in the dark below.
class CompoChangeGift : public ui::WebPage {
public:
    explicit CompoChangeGift(menu::MenuHost& host);
    bool handleBack() override;

private:
    void onCommand(const ui::WebCommand& command);
    void showOverlay();
    void upload(const account::PickImageHelper::Picture& picture);
    void onUploadImageComplete(const base::Json& answer);
    void tellPage(int status, const std::string& text);

    menu::MenuHost& host;
    account::PickImageHelper picker{host};
    int uploadImageType = 0; // what the page wants the picture for
    Ref<stage::Sprite> overlay = addNew<stage::Sprite>("overlay");
    Ref<ui::PlateButton> btnCaptureImage =
        overlay->addNew<ui::PlateButton>("btnCaptureImage", "InkButton", 320.0f, 72.0f, 24.0f);
    Ref<ui::PlateButton> btnBrowseImage =
        overlay->addNew<ui::PlateButton>("btnBrowseImage", "RedButton", 320.0f, 72.0f, 24.0f);
};

} // namespace support
