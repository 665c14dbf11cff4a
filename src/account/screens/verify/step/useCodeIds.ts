import { useRef, useState } from 'react';
import { combineLatest, first, type Subscription } from 'rxjs';
import { type SentCodeField, VerifyCodeCheck } from '@/account/screens/verify/fields/VerifyCodeCheck';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { State } from '@/network/store/RuntimeStateManager';
import type { DisplayedStep } from './displayedStep';

/**
 * An answer must contain the id that the server returned for each sent code. As a code can arrive before that response, the
 * answer waits for it.
 */
export const useCodeIds = (
  { retainedState: { codeSendStore } }: DisplayedStep,
  showError: (field: SentCodeField, text: string) => void,
) => {
  const st = useStr();
  const [isAwaited, setAwaited] = useState(false);
  const subscription = useRef<Subscription>(undefined);
  useEffectOnce(() => () => subscription.current?.unsubscribe());
  return {
    /** The user has submitted, and `onReady` will be called. */
    isAwaited,
    /**
     * Whether the answer has all code ids. While a code is still being sent, returns false and calls `onReady` when that has
     * succeeded or failed. Otherwise, returns false and shows an error at the field.
     */
    hasIdsFor: (answer: StepAnswer, onReady: () => void): boolean => {
      const stores = Object.values(codeSendStore);
      const isSending = stores.some(({ value }) => value.state === State.ING);
      const hasIds = VerifyCodeCheck.hasCodeIds(answer);
      if (!isSending || hasIds) {
        return VerifyCodeCheck.codeIdExistCheck(answer, st, (field, text) => {
          const { retrySend } = codeSendStore[field === 'sms_code' ? 'phone' : 'email'].value;
          // A new code will be sent automatically, as soon as the server allows it.
          showError(field, retrySend ? st('verify_code_put_off') : text);
        });
      }
      setAwaited(true);
      subscription.current?.unsubscribe();
      subscription.current = combineLatest(stores)
        .pipe(first((states) => states.every(({ state }) => state !== State.ING)))
        .subscribe(() => {
          setAwaited(false);
          onReady();
        });
      return false;
    },
  };
};
