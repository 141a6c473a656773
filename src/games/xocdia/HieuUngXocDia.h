#pragma once
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "stage/Speaker.h"
#include "ui/Veil.h"
#include "ui/ZVSprite.h"

namespace xocdia {

using stage::Ref;

// The plate in the middle of the table, with four coins under a bowl. At the start of a match it is shaken;
// at its end the bowl lifts, and the plate tips towards the players.
class HieuUngXocDia : public ui::ZVSprite {
public:
    HieuUngXocDia();

    void setPlace(stage::Point middle, float size);
    base::Call<> onFinish; // the coins have been seen
    void shake();
    void cancelEffect(); // silence
    void showResult(int redFaces);
    void reset(); // covered, and nothing goes on
    bool isCovered() const;

private:
    void ring(int times);
    void tip(float share);
    void drawCoins(int redFaces);

    stage::Point middle{776, 300};
    float size = 1;
    Ref<ui::Veil> veil = addNew<ui::Veil>("veil", 0.4f);
    Ref<stage::Sprite> huXoc = addNew<stage::Sprite>("huXoc"); // plate and bowl, as they are shaken
    Ref<stage::Sprite> plate = huXoc->addNew<stage::Sprite>("plate");
    Ref<stage::Sprite> coins;
    Ref<stage::Clip> bowl = huXoc->addNew<stage::Clip>("Chen", "Chen");
    Ref<stage::Motion> moving, waiting;
    stage::Speaker::Playing sound = 0;
};

} // namespace xocdia
