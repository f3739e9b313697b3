/*
 * Signs the user in to the cloud service and then shows the projects kept there. When the page is
 * enabled, the provider checks first the protocol and then the stored token, and the answers lead
 * to ShowLogin or ShowProjects. Signing in joins that path at its end, and signing out starts it
 * afresh. The answers are wrapped in WhileAwaited, so one that arrives after the page was left or
 * has shown an error is dropped.
 */
#include "frontend/ui/storage/HalcyraPage.h"

#include "engine/App.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/storage/HalcyraStorageSaveProvider.h"
#include "frontend/ui/storage/ProjectStores.h"

namespace tessor {
namespace {

constexpr int LoginWidth = 360, LoginHeight = 280;
constexpr int LoginDepth = 4;  // in front of the file browser

// `page` is appended as it stands, so CloudWebSite has to end with a slash.
void OpenWebSite(const char* page) { engine::App::Current().OpenInBrowser(Deployment::Current.CloudWebSite + page); }

}  // namespace

void HalcyraPage::AddContent() {
  AddLoginPanel();
  // The page starts 64 below the card's top, so -48 puts this panel 16 below it, above the file
  // browser.
  _userPanel = &Kit::Add(Object(), "User", {.Right = 32, .Top = -48, .Width = 320, .Height = 32}).Object();
  _currentUser =
      &Kit::Text(*_userPanel, {}, {.Left = 0, .Right = 108, .Height = 32}, {.Align = engine::TextAlign::Right});
  Kit::TextButton(*_userPanel, "Sign out", Kit::ButtonKind::Plain, {.Right = 0, .Width = 100, .Height = 32},
                  [this] { OnLogoutButtonClick(); });
  _userPanel->SetActive(false);
}

void HalcyraPage::AddLoginPanel() {
  engine::Widget& cover = Kit::Add(Object(), "SignIn", Place::Whole());
  cover.Depth = LoginDepth;
  Kit::Background(cover.Object());
  _loginPanel = &cover.Object();
  engine::SceneObject& form = Kit::Add(*_loginPanel, "Form", {.Width = LoginWidth, .Height = LoginHeight}).Object();
  const auto caption = [&](const char* text, int top) {
    Kit::Text(form, text, {.Left = 0, .Right = 0, .Top = top, .Height = 20}, {.Size = 13, .Colour = Look::Muted});
  };
  caption("User name", 0);
  _loginInput = &AddressField::Build(form, {.Left = 0, .Right = 0, .Top = 24, .Height = Look::Row});
  caption("Password", 84);
  _passwordInput = &Kit::TextField(form, {.Left = 0, .Right = 0, .Top = 108, .Height = Look::Row});
  _passwordInput->Password = true;
  // Submitting the name goes on to the password, and submitting the password does the same as the
  // button.
  _loginInput->Input().Submitted.Add([this] { _passwordInput->SetFocused(true); });
  _passwordInput->Submitted.Add([this] { OnLoginButtonClick(); });
  const Place message{.Left = 0, .Right = 0, .Top = 146, .Height = 18};
  _invalidPasswordPanel = &Warning::Build(form, "Wrong user name or password.", message);
  _invalidProtocolPanel =
      &Kit::Text(form, "The service needs a newer version of the planner.",
                 {.Left = 0, .Right = 0, .Top = -32, .Height = 18}, {.Size = 12, .Colour = Look::Danger})
           .Object();

  Kit::TextButton(form, "Sign in", Kit::ButtonKind::Primary,
                  {.Left = 0, .Right = 0, .Top = 176, .Height = Look::FormButtonHeight},
                  [this] { OnLoginButtonClick(); });
  // Comes before the return below, so that the panel starts hidden without a web site, too.
  _loginPanel->SetActive(false);
  if (Deployment::Current.CloudWebSite.empty()) return;
  // Each of the two buttons is 360 / 2 - 4 = 176 wide, which leaves a gap of 8 between them.
  Kit::TextButton(form, "Register", Kit::ButtonKind::Plain,
                  {.Left = 0, .Bottom = 0, .Width = LoginWidth / 2 - 4, .Height = Look::FormButtonHeight},
                  [] { OpenWebSite("Account/Register"); });
  Kit::TextButton(form, "Forgot password?", Kit::ButtonKind::Plain,
                  {.Right = 0, .Bottom = 0, .Width = LoginWidth / 2 - 4, .Height = Look::FormButtonHeight},
                  [] { OpenWebSite("Account/FogotPassword"); });  // the typo is in the service's URL
}

void HalcyraPage::Initialize(const StorageCallbacks& callbacks) {
  // Comes first, because Saves() reads the callbacks that IStoragePage::Initialize stores.
  AbstractFileBrowserPage::Initialize(callbacks);
  _loginInput->AllowsUnderscore = Saves();
}

void HalcyraPage::Disabled() {
  AbstractFileBrowserPage::Disabled();
  if (_passwordInput) _passwordInput->SetText({});
}

Ref<IFileSaveProvider> HalcyraPage::GetProvider() {
  // WhileAlive rather than WhileAwaited: a callback tied to the current round would go silent
  // after the first error or tab change, while the provider is still in use.
  _halcyraProvider = ProjectStores::InTheCloud(Starter(), WhileAlive([this] { ShowNetworkError(); }));
  return _halcyraProvider;
}

void HalcyraPage::Enabled() {
  ErrorPanel->Hide();
  _loginPanel->SetActive(false);
  _userPanel->SetActive(false);
  _invalidProtocolPanel->SetActive(false);
  if (!CheckInternetConnection()) return;
  FileBrowser->ShowLoading();
  _halcyraProvider->ValidateProtocol(WhileAwaited([this](bool valid) {
    if (valid) {
      _halcyraProvider->ValidateToken(WhileAwaited([this](bool signedIn) { signedIn ? ShowProjects() : ShowLogin(); }));
    } else {
      // The message is part of the login form, so it appears only once ShowLogin has activated the
      // panel.
      _invalidProtocolPanel->SetActive(true);
      ShowLogin();
    }
  }));
}

// Puts the cursor where typing has to go on: into the name if it is empty, otherwise into the
// password.
void HalcyraPage::ShowLogin() {
  FileBrowser->HideBusy();
  _loginPanel->SetActive(true);
  (_loginInput->Text().empty() ? _loginInput->Input() : *_passwordInput).SetFocused(true);
}

// Both callers have already hidden the login panel.
void HalcyraPage::ShowProjects() {
  _passwordInput->SetText({});
  _currentUser->SetText(_halcyraProvider->CurrentUser());
  _userPanel->SetActive(true);
  RefreshFileList();
}

void HalcyraPage::OnLoginButtonClick() {
  if (!CheckInternetConnection() || _loginInput->Text().empty() || _passwordInput->Text().empty()) return;
  // The form covers the file browser and would hide its progress indicator.
  _loginPanel->SetActive(false);
  FileBrowser->ShowBusy("UI_SAVE_PROCESSING");
  _halcyraProvider->Login(_loginInput->Text(), _passwordInput->Text(), WhileAwaited([this](bool signedIn) {
                            if (signedIn) return ShowProjects();
                            ShowLogin();
                            _invalidPasswordPanel->Flash();
                          }));
}

void HalcyraPage::OnLogoutButtonClick() {
  _halcyraProvider->Logout();
  // Otherwise the last user's projects would stay listed behind the login form.
  FileBrowser->DisplayFileList({});
  Enabled();
}

}  // namespace tessor
