import { finalize, type Observable } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import {
  BiometricsUnbindSession,
  PasskeyBindSession,
  PasskeyDeleteSession,
} from '@/account/verification/transactions/keySessions';
import { useProof } from '@/account/verification/useProof';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { toast } from '@/component/toast/toast';
import type { PasskeyCredential } from './PasskeyCredential';
import { reportPasskeyError } from './reportPasskeyError';

/** Adds passkeys to the account, and takes them off. The user confirms either. */
export const usePasskeyChanges = (onChanged: () => void) => {
  const st = useStr();
  const { isBusy, prove } = useProof();
  const change = (proven: Observable<unknown>, done: string) =>
    // Also after a lost answer the list shows what is true.
    prove(proven.pipe(finalize(onChanged)), { next: () => toast(done), error: reportPasskeyError });

  const add = () =>
    change(
      requestVerification(PasskeyBindSession, (session, { ext }) => session.start(undefined, ext)),
      st('passkey_added'),
    );
  const remove = ({ is_biometric, device_id, credential_id }: PasskeyCredential) =>
    change(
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
      snapPoints: [320],
      content: (
        <SheetContentWrap
          title={st('passkey_delete_title')}
          content={st(entry.is_biometric ? 'passkey_delete_text_biometrics' : 'passkey_delete_text')}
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
