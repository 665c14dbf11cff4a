import { useSyncExternalStore } from 'react';
import { BehaviorSubject } from 'rxjs';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { State } from '@/network/store/RuntimeStateManager';

/** State of the codes sent for one field. */
export interface Sendings {
  state: State;
  /** Number of sent codes by type. */
  counts: Record<VerifyCodeType, number>;
  /** Time from which another code can be sent, in milliseconds. */
  nextAt: number;
  /** Error text of the last attempt. */
  failure?: string;
  /** Repeats a request that was too early. The field calls it at `nextAt`. */
  sendPutOff?: () => void;
}

export type SendingsStore = BehaviorSubject<Sendings>;

export const createSendings = (): SendingsStore =>
  new BehaviorSubject<Sendings>({
    state: State.UNKNOWN,
    counts: { sms: 0, voice: 0, email: 0 },
    nextAt: 0,
  });

/** Whether all attempts to send a code have failed. */
export const isUnsent = ({ state, counts }: Sendings) =>
  state === State.FAILED && !Object.values(counts).some(Boolean);

export const useSendings = (store: SendingsStore): Sendings =>
  useSyncExternalStore(
    (listener) => {
      const subscription = store.subscribe(listener);
      return () => subscription.unsubscribe();
    },
    () => store.value,
    () => store.value,
  );
