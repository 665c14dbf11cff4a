/*
 * Checks the path of a card action through its verification: the stubbed session passes at once,
 * and the action must then be sent with the session's `txn_id`.
 */
import { EMPTY, firstValueFrom, type Observable, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { requestVerification } from '@/account/verification/requestVerification';
import { dispatch } from '@/base/store/store';
import { verifyCardAction } from './verifyCardAction';

// Vitest hoists this call above the imports, so `verifyCardAction` already receives the mock.
vi.mock('@/account/verification/requestVerification', () => ({ requestVerification: vi.fn() }));

test('sends the action with the id of the verification', async () => {
  dispatch(AccountAction.signIn, { userId: '1', otpState: 'BOUND' });
  const verifiedData: unknown[] = [];
  // Replaces the session, which would ask the user for codes, by one that is passed at once.
  vi.mocked(requestVerification).mockImplementation((_SessionClass, startSession) => {
    // Stays empty unless `start` is called, in which case `firstValueFrom` below would reject.
    let result: Observable<unknown> = EMPTY;
    const session = {
      start: (
        data: unknown,
        _deviceInfo: unknown,
        finalAction: (passed: { txn_id: string }) => Observable<unknown>,
      ) => {
        verifiedData.push(data);
        result = finalAction({ txn_id: 'proof' });
      },
    };
    // Calls `start` synchronously, so `result` is set before it is returned.
    startSession(session as never, {} as never);
    return result as never;
  });
  const sendAction = (txn_id: string) => of(`sent with ${txn_id}`);
  const response = verifyCardAction('update_pay_card_status', { card_id: '5' }, sendAction);
  await expect(firstValueFrom(response)).resolves.toBe('sent with proof');
  // The fields must reach the session unchanged, without the `txn_id`.
  expect(verifiedData).toEqual([{ card_id: '5' }]);
});
