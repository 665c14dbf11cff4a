/*
 * Runs `useFaceCheck` against the sandbox's account server, with the sandbox page in place of the
 * camera. The first test goes through cancel, reject and pass in one transaction and asks the
 * server after each whether the step counts. The second looks only at the state in which the hook
 * starts after a rejected answer.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { confirmStep } from '@/account/verification/transactions/confirmStep';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { useFaceCheck } from './useFaceCheck';

const edges = { top: 0, bottom: 0, left: 0, right: 0 };
/**
 * The sandbox page reads the safe area insets. The fixed initial metrics supply them, as nothing
 * is measured in a test.
 */
const SafeArea = ({ children }: { children: ReactNode }) => (
  <SafeAreaProvider initialMetrics={{ frame: { x: 0, y: 0, width: 390, height: 844 }, insets: edges }}>
    {children}
  </SafeAreaProvider>
);

const sandbox = accountServersForTests();

test('only a check that the server has accepted verifies the transaction', async () => {
  // Later transactions require the face check only.
  await fetch(`${sandbox.origin}/sandbox/verification`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ steps: [['kyc_face']] }),
  });
  // `ext`: the user verifies without a passkey.
  const opened = await firstValueFrom(
    AccountService.generateMfaParams({ usage: 'withdraw', biz_params: {}, ext: 'other' }),
  );
  const { txn_id } = opened as { txn_id: string };
  // Submitted directly with `confirmStep`, past the hook, to show that the server itself refuses
  // the step until the check has passed.
  const step = { txn_id, usage: 'withdraw', verify_types: ['kyc_face'] };
  const onPassed = vi.fn<() => void>();
  // The hook has no view of its own; the sandbox page appears in this host.
  render(<OverlayHost />, { wrapper: SafeArea });
  // `undefined`: no earlier answer was rejected.
  const { result } = renderHook(() => useFaceCheck({ txn_id, usage: 'withdraw' }, undefined, onPassed));

  // In the sandbox, a dialog with these buttons replaces the camera.
  for (const [button, outcome] of [
    ['Cancel', 'NOT_STARTED'],
    ['Reject', 'RESUBMISSION'],
  ] as const) {
    // One hook instance runs all the attempts, so this also shows that a check can be started
    // again after it was cancelled or rejected.
    act(result.current.start);
    await userEvent.click(await screen.findByRole('button', { name: button }));
    // Both outcomes reach the hook as cancelled. They differ only because it then asks the server,
    // which knows of the rejection but was told nothing of the cancelling.
    await vi.waitFor(() => expect(result.current).toMatchObject({ result: outcome, isBusy: false }));
    // -101033: the face check hasn't been passed.
    await expect(firstValueFrom(confirmStep(step))).rejects.toMatchObject({ code: -101033 });
  }
  expect(onPassed).not.toHaveBeenCalled();

  // `isBusy` isn't awaited this time, as it stays true after a pass.
  act(result.current.start);
  await userEvent.click(await screen.findByRole('button', { name: 'Pass' }));
  await vi.waitFor(() => expect(onPassed).toHaveBeenCalledOnce());
  // The same call that was refused twice above now succeeds.
  await firstValueFrom(confirmStep(step));
});

test.each([
  ['has been rejected', { code: -101033, message: '' }, 'RESUBMISSION'],
  // A passed check: the user needn't repeat it.
  ['was lost', { code: -1, message: '', isUnknown: true }, 'PENDING'],
])('starts after an answer that %s', (_case, rejection, outcome) => {
  // Nothing is started here, so the result comes from the rejection alone.
  const { result } = renderHook(() => useFaceCheck({ txn_id: '1', usage: 'withdraw' }, rejection, vi.fn()));
  expect(result.current.result).toBe(outcome);
});
