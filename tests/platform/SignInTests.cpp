#include "platform/accounts/providers/LoginController.h"
#include "tests/platform/Play.h"

namespace Vuderaz::Platform::Account {
namespace {

using std::string;
using Kind = AccountLinkError::Kind;
constexpr ProviderType facebook = ProviderType::Facebook;

Kind KindOf(const Result<>& result) { return Engine::ErrorAs<AccountLinkError>(result.error())->kind; }

TEST(SignInTest, APlayerFindsTheirAccountAgainOnANewDevice) {
    const TestFolder folder;
    string ann;
    {
        Play run(folder.path, "ann");
        EXPECT_EQ(run.SignIn(), "");
        ann = run.PlayerId();
        auto& controller = run.platform->Get<LoginController>();
        controller.local[facebook] = {{}, "Login process was cancelled"};
        EXPECT_EQ(KindOf(run.Await(controller.AssociateAccountWithProvider(facebook))),
                  Kind::LoginWithProviderFailed);
        controller.local[facebook] = {"ann"};
        EXPECT_TRUE(run.Await(controller.AssociateAccountWithProvider(facebook)));
        EXPECT_EQ(*run.Await(controller.LoadAssociatedProviders()), std::vector{facebook});
    }
    {
        Play run(folder.path, "elsewhere");
        EXPECT_EQ(run.SignIn(), "");
        EXPECT_NE(run.PlayerId(), ann);
        auto& controller = run.platform->Get<LoginController>();
        controller.local[facebook] = {"nobody"};
        EXPECT_EQ(KindOf(run.Await(controller.RecoverAccountFromProvider(facebook))), Kind::NoAccountFound);
        controller.Logout(facebook);
        controller.local[facebook] = {"ann"};
        EXPECT_EQ(KindOf(run.Await(controller.AssociateAccountWithProvider(facebook))),
                  Kind::ProviderAlreadyAssociatedWithAnotherAccount);
        const auto recovered = run.Await(controller.RecoverAccountFromProvider(facebook));
        EXPECT_TRUE(recovered) << Engine::Describe(recovered.error());
        EXPECT_EQ(run.PlayerId(), ann);
    }
    // Both devices play on with it.
    for (const char* device : {"ann", "elsewhere"}) {
        Play run(folder.path, device);
        EXPECT_EQ(run.SignIn(), "");
        EXPECT_EQ(run.PlayerId(), ann);
    }
}

}  // namespace
}  // namespace Vuderaz::Platform::Account
