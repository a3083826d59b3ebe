#include "packages/store/StoreCheckout.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(StoreCheckout, Component)
{
    FIELD(product);
    FIELD(amount);
    OPERATION(Close);
}

void StoreCheckout::Open(const std::string& title, const std::string& price,
                         std::function<void(Answer)> answered)
{
    SceneObject* object = Content::Template("store/checkout")->Instantiate();
    object->KeepAcrossScenes();
    StoreCheckout& checkout = *object->Get<StoreCheckout>();
    checkout.product->SetTerm(title);
    checkout.amount->SetText(price);
    checkout.answered = std::move(answered);
}

void StoreCheckout::Close(int32_t answer)
{
    const std::function<void(Answer)> tell = std::move(answered);
    Object().Destroy();
    if (tell)
        tell(Answer(answer));
}
