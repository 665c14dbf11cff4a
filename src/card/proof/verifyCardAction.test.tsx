/*
 * Checks that a lock after too many wrong codes reaches the caller as an error that keeps its code
 * and names the waiting time.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OtpState } from '@/account/client/OtpState';
import { AccountAction } from '@/account/state/accountInfo';
import * as verification from '@/account/verification/requestVerification';
import { dispatch } from '@/base/store/store';
import { verifyCardAction } from './verifyCardAction';

test('explains for how long too many wrong codes have locked an action', async () => {
  dispatch(AccountAction.signIn, { userId: '1', otpState: OtpState.BOUND });
  // `un_used`: remaining attempts. `incr_ex`: seconds until the lock ends.
  const locked = { code: -4209, message: 'wrong code', data: { un_used: 0, incr_ex: 1800 } };
  // Fails in place of the whole proof, as soon as it is subscribed to. The expected text follows
  // from `incr_ex`: 1800 / 60 = 30 minutes.
  vi.spyOn(verification, 'requestVerification').mockReturnValue(throwError(() => locked));
  await expect(
    firstValueFrom(verifyCardAction('update_pay_card_status', {}, () => of(true))),
  ).rejects.toMatchObject({ code: -4209, message: expect.stringContaining('30 min') });
});
