import { finalize, type Observable } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import {
  BiometricsUnbindSession,
  PasskeyBindSession,
  PasskeyDeleteSession,
} from '@/account/verification/transactions/keySessions';
import { useVerification } from '@/account/verification/useVerification';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { toast } from '@/component/toast/toast';
import type { PasskeyCredential } from './PasskeyCredential';
import { reportPasskeyError } from './reportPasskeyError';

/** Adds and deletes passkeys. The user verifies each change. */
export const usePasskeyChanges = (onChanged: () => void) => {
  const st = useStr();
  const { isBusy, runVerification } = useVerification();
  const changeKeys = (verifiedRequest: Observable<unknown>, successText: string) =>
    // Refresh the list after errors as well: the change may have succeeded.
    runVerification(verifiedRequest.pipe(finalize(onChanged)), {
      next: () => toast(successText),
      error: reportPasskeyError,
    });

  const add = () =>
    changeKeys(
      // `undefined`: no earlier transaction is continued. `ext` is set if the user has chosen to verify without a passkey.
      requestVerification(PasskeyBindSession, (session, { ext }) => session.start(undefined, ext)),
      st('passkey_added'),
    );
  // The list also contains biometric device keys, which have their own request.
  const remove = ({ is_biometric, device_id, credential_id }: PasskeyCredential) =>
    changeKeys(
      is_biometric
        ? requestVerification(BiometricsUnbindSession, (session, { ext }) =>
            session.start(device_id, undefined, ext),
          )
        : requestVerification(PasskeyDeleteSession, (session, { ext }) =>
            session.start(credential_id, undefined, ext),
          ),
      st('passkey_deleted'),
    );
  const askToRemove = (entry: PasskeyCredential) =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('passkey_delete_title')}
          // Passkeys also have to be removed from the user's password manager. Device keys aren't stored there.
          content={entry.is_biometric ? entry.name : st('passkey_delete_text')}
          cancelButton={st('button_cancel')}
          onCancel={appSheet.dismissAll}
          confirmButton={st('word_delete')}
          onConfirm={() => {
            appSheet.dismissAll();
            remove(entry);
          }}
        />
      ),
    });
  return { isBusy, add, askToRemove };
};
