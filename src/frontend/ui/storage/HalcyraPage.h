/*
 * Declares the cloud page, which adds a login form and a panel for the signed-in user to the
 * common file browser page.
 */
#pragma once
#include "frontend/ui/kit/Warning.h"
#include "frontend/ui/storage/FileBrowserPages.h"

namespace tessor {

class HalcyraStorageSaveProvider;

// Saves and opens projects in the cloud. A user who hasn't signed in gets the login form first.
class HalcyraPage : public AbstractFileBrowserPage {
 public:
  std::string PageIconSpriteName() const override { return "SaveToCloud"; }
  std::string PageName() const override { return "Halcyra"; }
  void AddContent() override;
  void Initialize(const StorageCallbacks& callbacks) override;

 protected:
  Ref<IFileSaveProvider> GetProvider() override;
  void Enabled() override;
  void Disabled() override;

 private:
  void AddLoginPanel();
  void OnLoginButtonClick();
  void OnLogoutButtonClick();
  void ShowLogin();
  void ShowProjects();

  // Set by GetProvider, and used without a check, so GetProvider has to run before Enabled.
  Ref<HalcyraStorageSaveProvider> _halcyraProvider;
  // _invalidProtocolPanel lies within _loginPanel and is visible only together with it.
  engine::Alive<engine::SceneObject> _loginPanel, _invalidProtocolPanel, _userPanel;
  engine::Alive<AddressField> _loginInput;
  engine::Alive<engine::TextInput> _passwordInput;
  engine::Alive<Warning> _invalidPasswordPanel;
  engine::Alive<engine::Label> _currentUser;
};

}  // namespace tessor
