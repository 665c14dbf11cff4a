import { useState } from 'react';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useAppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { toast } from '@/component/toast/toast';
import { closeStepPage } from '../../../verification/pages/stepPages';
import {
  BiometricsUnbindSession,
  PasskeyBindSession,
  PasskeyDeleteSession,
} from '../../../verification/transactions/keySessions';
import { VerifyType } from '../../../verification/vocabulary/VerifyType';
import { useSession } from '../../../verification/useSession';
import { topRouteName } from '../../sign/rootStack';
import { keySessionLoans, otherWay } from './keySessionLoans';
import type { PasskeyCredential } from './PasskeyCredential';

const closeGuide = () => {
  if (topRouteName() === 'PasskeyBindingGuide') goBack();
};

/** Adds passkeys to the account, and takes them off. The user confirms either. */
export const usePasskeyChanges = (onChanged: () => void) => {
  const st = useStr();
  const theme = useTheme();
  const sheet = useAppSheet();
  const run = useSession();
  const [isBusy, setBusy] = useState(false);
  const outcome = (text: string, beginOtherWay: () => void) => ({
    beginOtherWay,
    // Also after a lost answer the list shows what is true.
    onEnd: () => {
      setBusy(false);
      onChanged();
    },
    onSuccess: () => toast(text),
  });

  const add = (ext?: typeof otherWay) => {
    setBusy(true);
    const lent = keySessionLoans(outcome(st('passkey_added'), () => add(otherWay)));
    const session = new PasskeyBindSession({
      ...lent,
      requestVerifyData: (requestParams) => {
        if (!requestParams.verifyTypes.includes(VerifyType.bind_passkey)) {
          lent.requestVerifyData?.(requestParams);
          return;
        }
        closeStepPage();
        navigate('PasskeyBindingGuide', { requestParams });
      },
      onSuccess: (result) => {
        closeGuide();
        lent.onSuccess?.(result);
      },
      onError: (failure) => {
        closeGuide();
        lent.onError?.(failure);
      },
    });
    run(session);
    session.start(undefined, ext);
  };

  const remove = (entry: PasskeyCredential, ext?: typeof otherWay) => {
    const { is_biometric, device_id, credential_id } = entry;
    setBusy(true);
    const lent = keySessionLoans(outcome(st('passkey_deleted'), () => remove(entry, otherWay)));
    if (is_biometric) {
      const session = new BiometricsUnbindSession(lent);
      run(session);
      session.start(device_id, undefined, ext);
    } else {
      const session = new PasskeyDeleteSession(lent);
      run(session);
      session.start(credential_id, undefined, ext);
    }
  };
  const askToRemove = (entry: PasskeyCredential) =>
    sheet.push({
      snapPoints: [320],
      content: (
        <SheetContentWrap
          theme={theme}
          title={st('passkey_delete_title')}
          content={st(entry.is_biometric ? 'passkey_delete_text_biometrics' : 'passkey_delete_text')}
          cancelButton={st('button_cancel')}
          onCancel={sheet.dismissAll}
          confirmButton={st('passkey_delete')}
          onConfirm={() => {
            sheet.dismissAll();
            remove(entry);
          }}
        />
      ),
    });
  return { isBusy, add: () => add(), askToRemove };
};
