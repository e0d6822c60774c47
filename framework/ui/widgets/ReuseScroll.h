#pragma once

#include <functional>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/widgets/ListAxis.h"

namespace ZLKIT::GUI {

// A list of any length in the scroll view on the same object. It has a fixed number of item objects; one that has left
// the view at one end goes to the other end and is bound to the data that belongs there:
//
//   list->onStartItem = list->onUpdateItem = [this](int index, Engine::SceneObject* item) { Show(index, *item); };
//   list->Setup(words.size(), 0);
class ReuseScroll : public Engine::Component {
public:
    MEMBER_ENUM(Direction, Vertical, Horizontal)

    // Space before the first and after the last item.
    struct Padding {
        float start = 0, end = 0;
        float total() const { return start + end; }
        RECORD(Padding, start, end)
    };
    using ItemCallback = std::function<void(int index, Engine::SceneObject* item)>;

    ItemCallback onStartItem;   // an item object is bound for the first time
    ItemCallback onUpdateItem;  // it is bound to other data
    Engine::TemplateAsset prefab;
    Direction direction = Direction::Vertical;
    int32_t ReuseItemNum = 0;  // how many item objects there are: those that fit into the view, and three more
    float Size = 0;            // of an item along the list; 0 is that of the first item
    Padding padding;
    bool loop = false;  // the list has no end: indexes go on below 0 and beyond the number of items
    RECORD(ReuseScroll, prefab, direction, ReuseItemNum, Size, padding, loop)

    // Makes the item objects and binds them, with the item `focusIndex` at the beginning of the view. Clear comes first
    // when there were others.
    void Setup(int itemNum, int focusIndex) { Setup(itemNum, prefab, focusIndex); }
    void Setup(int itemNum, const Engine::TemplateAsset& source, int focusIndex);
    void Setup(int itemNum, const Engine::SceneObject* source, int focusIndex);
    // With objects that the caller has made.
    void Setup(int itemNum, const std::vector<Engine::SceneObject*>& gos, int focusIndex);
    // Another number of items. Binds every item object anew, as Refresh does.
    void Resize(int itemNum, int focusIndex);
    void Refresh();
    void Clear();

    template <class T>
    std::vector<T*> GetComponentsInChildren() const {
        std::vector<T*> all;
        for (const Engine::Transform* item : itemList) {
            if (!item) continue;
            const auto found = item->gameObject->GetComponentsInChildren<T>();
            all.insert(all.end(), found.begin(), found.end());
        }
        return all;
    }

    bool IsLoop() const { return loop; }
    Engine::Transform* ContentRoot() const { return trsRoot; }
    // In the order of the list.
    const std::vector<Engine::Ref<Engine::Transform>>& ItemList() const { return itemList; }
    int CurrentItemIdx() const { return currentItem; }  // that of the first item object
    int ItemNum() const { return itemNum; }

protected:
    void OnCreate() override;
    void OnFrame() override { Recycle(); }
    virtual void UpdateItem(int idx, Engine::SceneObject* go);

private:
    template <class Source>
    void SetupCopies(int count, const Source& source, int focusIndex);
    ListAxis Axis() const { return ListAxis(direction == Direction::Vertical); }
    void Focus(int index);
    // The index that the first item object has to show at the present place.
    int FirstIndex();
    void Recycle();
    void Place(size_t item);

    Engine::Ref<Engine::ScrollView> scrollRect;
    Engine::Ref<Engine::Transform> trsRoot;
    std::vector<Engine::Ref<Engine::Transform>> itemList;
    float diffPreFramePosition = 0;  // where the first item object's place in the list begins, below 0
    int currentItem = 0;
    int itemNum = 0;
};

}  // namespace ZLKIT::GUI
