import { useRef, useState } from 'react';
import { combineLatest, first, type Subscription } from 'rxjs';
import { type SentCodeField, VerifyCodeCheck } from '@/account/screens/verify/fields/VerifyCodeCheck';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { State } from '@/network/store/RuntimeStateManager';
import type { ShownStep } from './shownStep';

/** A message can be quicker than the answer that tells its id: codes that are confirmed before wait for that. */
export const useCodeIds = (
  { sent: { sendings } }: ShownStep,
  tell: (field: SentCodeField, text: string) => void,
) => {
  const st = useStr();
  const [isAwaited, setAwaited] = useState(false);
  const waiting = useRef<Subscription>(undefined);
  useEffectOnce(() => () => waiting.current?.unsubscribe());
  return {
    isAwaited,
    /** Whether the answer can go out now. If it only has to wait, `goOn` is called at the end of that. */
    areKnownFor: (answer: StepAnswer, goOn: () => void): boolean => {
      const stores = Object.values(sendings);
      const isOnItsWay = stores.some(({ value }) => value.state === State.ING);
      const hasIds = VerifyCodeCheck.hasCodeIds(answer);
      if (!isOnItsWay || hasIds) {
        return VerifyCodeCheck.codeIdExistCheck(answer, st, (field, text) => {
          const { sendPutOff } = sendings[field === 'sms_code' ? 'phone' : 'email'].value;
          // An earlier code belongs to what was given up, and the next one can't be asked for yet: it comes by itself.
          tell(field, sendPutOff ? st('verify_code_put_off') : text);
        });
      }
      setAwaited(true);
      waiting.current?.unsubscribe();
      waiting.current = combineLatest(stores)
        .pipe(first((all) => all.every(({ state }) => state !== State.ING)))
        .subscribe(() => {
          setAwaited(false);
          goOn();
        });
      return false;
    },
  };
};
