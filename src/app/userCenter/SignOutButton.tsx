/*
 * Signs the user out after a confirmation, and tells them if the server couldn't be informed.
 */
import { View } from 'react-native';
import { unconfirmedSignOuts } from '@/account/client/unconfirmedSignOuts';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { $st, useStr } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { VButton } from '@/component/button/VButton';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast, toastError } from '@/component/toast/toast';

// `AccountManager` isn't loaded on demand, so that signing out works offline.
const signOut = () => {
  ProgressHud.show();
  // The server may not have confirmed earlier sign-outs either.
  const earlierSignOuts = new Set(unconfirmedSignOuts.read());
  // The teardown added at the end runs after completion and after an error alike, so the progress
  // display closes in both cases.
  AccountManager.shared
    .signOut()
    .subscribe({
      complete: () => {
        // Only new entries count: with A unconfirmed before and A and B afterwards, B triggers the
        // message. If only A is left, nothing is shown.
        if (unconfirmedSignOuts.read().some((unconfirmed) => !earlierSignOuts.has(unconfirmed)))
          toast($st('user_center_sign_out_offline'));
      },
      error: toastError,
    })
    .add(ProgressHud.dismiss);
};

const askToSignOut = () =>
  AlertOb({
    title: $st('user_center_sign_out_ask'),
    okText: $st('user_center_sign_out'),
  }).subscribe((isYes) => isYes && signOut());

export const SignOutButton = () => (
  <View style={{ padding: 16 }}>
    <VButton block text={useStr()('user_center_sign_out')} onPress={askToSignOut} />
  </View>
);
