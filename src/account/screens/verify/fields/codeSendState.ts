import { useSyncExternalStore } from 'react';
import { BehaviorSubject } from 'rxjs';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { State } from '@/network/store/RuntimeStateManager';

/** State of the codes sent for one field. */
export interface CodeSendState {
  state: State;
  /** Number of sent codes by type. */
  counts: Record<VerifyCodeType, number>;
  /** The user can enter a code from an earlier visit, which `counts` doesn't include. */
  hasReusedCode?: boolean;
  /** Device time (`Date.now()`) from which another code can be sent. */
  nextAt: number;
  /** Error text of the last attempt. */
  failure?: string;
  /** Repeats a request that was too early. The field calls it at `nextAt`. */
  retrySend?: () => void;
}

export type CodeSendStore = BehaviorSubject<CodeSendState>;

export const createCodeSendStore = (): CodeSendStore =>
  new BehaviorSubject<CodeSendState>({
    state: State.UNKNOWN,
    counts: { sms: 0, voice: 0, email: 0 },
    nextAt: 0,
  });

/** No code was sent for the field yet, and none is being sent. */
export const isUnsent = ({ state }: CodeSendState) => state === State.UNKNOWN;

export const hasSentCode = ({ counts, hasReusedCode = false }: CodeSendState) =>
  hasReusedCode || Object.values(counts).some(Boolean);

export const useCodeSendState = (store: CodeSendStore): CodeSendState =>
  useSyncExternalStore(
    (listener) => {
      const subscription = store.subscribe(listener);
      return () => subscription.unsubscribe();
    },
    () => store.value,
    () => store.value,
  );
