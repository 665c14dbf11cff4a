import { useRef, useState } from 'react';
import { combineLatest, first, type Subscription } from 'rxjs';
import { type SentCodeField, VerifyCodeCheck } from '@/account/screens/verify/fields/VerifyCodeCheck';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { State } from '@/network/store/RuntimeStateManager';
import type { DisplayedStep } from './displayedStep';

/**
 * The answer to a verification step must contain an id for each sent code, which the server returns when it sends the code. Users
 * can enter a code before that response arrives, so submitting waits for it.
 */
export const useMissingCodeIds = (
  { retainedState: { codeSendStore } }: DisplayedStep,
  showError: (field: SentCodeField, text: string) => void,
) => {
  const st = useStr();
  const [isAwaitingIds, setAwaitingIds] = useState(false);
  const subscription = useRef<Subscription>(undefined);
  useEffectOnce(() => () => subscription.current?.unsubscribe());
  return {
    /** The user has submitted, and `submit` will be called again. */
    isAwaitingIds,
    /** Call this if the answer lacks an id. If no code is being sent, so that none can arrive, it shows an error at the field. */
    submitOnceIdsArrive: (answer: StepAnswer, submit: () => void) => {
      const stores = Object.values(codeSendStore);
      const isSending = stores.some(({ value }) => value.state === State.ING);
      if (!isSending) {
        VerifyCodeCheck.codeIdExistCheck(answer, st, (field, text) => {
          const { retrySend } = codeSendStore[field === 'sms_code' ? 'phone' : 'email'].value;
          // A new code will be sent automatically, as soon as the server allows it.
          showError(field, retrySend ? st('verify_code_put_off') : text);
        });
        return;
      }
      setAwaitingIds(true);
      subscription.current?.unsubscribe();
      subscription.current = combineLatest(stores)
        .pipe(first((states) => states.every(({ state }) => state !== State.ING)))
        .subscribe(() => {
          setAwaitingIds(false);
          submit();
        });
    },
  };
};
