/*
 * Collects the current password and hands it to `changePassword`, which reports back through
 * callbacks. While an attempt runs, `isBusy` blocks a second one. Cancelling or failing unlocks
 * the form, whereas success closes the page. A new password chosen during an attempt outlives it
 * in a ref, so the user needn't think of another one after mistyping the current password.
 */
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { outcomeUnknown } from '@/account/errors/lostResponse';
import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { showPasswordChanged } from '@/account/screens/devices/showPasswordChanged';
import { useSignedDevices } from '@/account/screens/devices/useSignedDevices';
import { AccountLockedSheet as showAccountLocked } from '@/account/screens/verify/AccountLockedSheet';
import { useAccountInfo } from '@/account/state/accountHooks';
import { displayAccount } from '@/account/state/displayAccount';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { createGoBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { changePassword } from './changePassword';
import type { NewPassword } from './newPasswordStep';
import { PasswordField } from './PasswordField';
import { usePasswordField } from './usePasswordField';

/** Asks for the current password before the user can set a new one. */
export default function ChangePasswordPage() {
  const st = useStr();
  const dates = useDateFormatter();
  const account = displayAccount(useAccountInfo());
  // Holds the text and the error of the field: `read` gets the input, `reject` shows a reason at
  // the field, and `field` connects both to the view.
  const password = usePasswordField();
  const [isBusy, setBusy] = useState(false);
  /** New password of a failed attempt. The next attempt starts with it. */
  const newPasswordRef = useRef<NewPassword>(undefined);
  // After the change, `showPasswordChanged` offers to sign out the user's other devices. Loads their list in advance.
  useSignedDevices();

  const submit = () => {
    // The keyboard's submit key calls this too, so the loading state of the button alone wouldn't
    // prevent a second attempt.
    if (isBusy) return;
    const current = password.read();
    // Without a usable input, nothing starts and the form stays unlocked.
    if (!current) return;
    keyboardDismiss();
    setBusy(true);
    const closePage = createGoBack();
    changePassword({
      account,
      current,
      chosen: newPasswordRef.current,
      // Kept in a ref because nothing displays it: storing it needs no new render, and the next
      // `submit` reads the latest value.
      onChosen: (newPassword) => {
        newPasswordRef.current = newPassword;
      },
      // The page is closed before the confirmation appears. `isBusy` stays set, so the form can't
      // be sent again while it closes.
      onChanged: () => {
        closePage();
        showPasswordChanged();
      },
      // The ref isn't cleared, so a password that was already chosen is offered to the next
      // attempt as well.
      onCancel: () => setBusy(false),
      onRejected: (failure) => {
        setBusy(false);
        // A lost response is recognised by identity and gets its own text, because the password
        // may or may not have been changed. Other failures are turned into a text by
        // `parseChanceError`.
        const text =
          failure === outcomeUnknown ? st('change_password_unknown') : parseChanceError(st, failure);
        // `parseChanceError` returns this constant instead of a text if too many attempts have locked the account.
        if (text === LOCK_ACCOUNT_STR) showAccountLocked(st, failure, VerifyCodeAction.forgetPassword, dates);
        else password.reject(text);
      },
    });
  };

  return (
    <AccountFormPage
      title={st('change_password_title')}
      footer={
        <VButton type={VButtonType.primary} text={st('verify_continue')} loading={isBusy} onPress={submit} />
      }
    >
      <View role="form" aria-label={st('change_password_title')} style={{ gap: 4 }}>
        <PasswordField {...password.field} label={st('change_password_current')} onSubmitEditing={submit} />
        <LinkButton text={st('sign_in_forgot')} onPress={() => navigate('ResetPasswordPage', { account })} />
      </View>
    </AccountFormPage>
  );
}
