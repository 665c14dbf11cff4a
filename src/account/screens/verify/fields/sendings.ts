import { useSyncExternalStore } from 'react';
import { BehaviorSubject } from 'rxjs';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { State } from '@/network/store/RuntimeStateManager';

/** What a field knows of the codes that it has had sent. */
export interface Sendings {
  state: State;
  /** How many codes went out each way. */
  counts: Record<VerifyCodeType, number>;
  /** When the next code may be sent. */
  nextAt: number;
  /** Why the last one did not go out. */
  failure?: string;
  /** Sends the code that the servers have put off: the field does so once `nextAt` has come. */
  sendPutOff?: () => void;
}

export type SendingsStore = BehaviorSubject<Sendings>;

export const createSendings = (): SendingsStore =>
  new BehaviorSubject<Sendings>({
    state: State.UNKNOWN,
    counts: { sms: 0, voice: 0, email: 0 },
    nextAt: 0,
  });

/** Whether the user has been sent none yet, because the servers refuse to. */
export const isUnsent = ({ state, counts }: Sendings) =>
  state === State.FAILED && !Object.values(counts).some(Boolean);

export const useSendings = (store: SendingsStore): Sendings =>
  useSyncExternalStore(
    (listener) => {
      const following = store.subscribe(listener);
      return () => following.unsubscribe();
    },
    () => store.value,
    () => store.value,
  );
