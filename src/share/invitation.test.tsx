/*
 * Checks which codes `storeInvitation` keeps and which replace an earlier one. Both tests prepare
 * the shared store and the pending code, since the outcome depends on the account and on what is
 * already pending. They then read the result through `getReferralCode`, where null means that no
 * code is stored.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getReferralCode, resetLocalReferralCode } from '@/account/referral/pendingReferralCode';
import { AccountAction, type AccountInfo } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/deepLinks';
import { dispatch } from '@/base/store/store';
import { day } from '@/network/clock/spans';
import { storeInvitation } from './invitation';

test.each<[string, AccountInfo, string, string | null]>([
  ['a guest', {}, 'ANN', 'ANN'],
  ['a user without an inviter', { userId: '7', recommender_code: '' }, 'ANN', 'ANN'],
  ['a user with an inviter', { userId: '7', recommender_code: 'BEN' }, 'ANN', null],
  ['a user with their own link', { userId: '7', referralCode: 'ANN' }, 'ANN', null],
  ['an invalid code', {}, 'ANN & BEN', null],
])('%s: %j and the code %j store %j', async (_, account, code, stored) => {
  // Codes from links are only stored once links are enabled.
  enableDeepLinks(new Map());
  // The pending code outlives a case. A code left by the previous row would count as the earlier
  // one and keep this one out.
  resetLocalReferralCode();
  dispatch(AccountAction.init, account);
  storeInvitation(code);
  expect(await firstValueFrom(getReferralCode())).toBe(stored);
});

test('only shared bots replace an inviter within a day', async () => {
  enableDeepLinks(new Map());
  resetLocalReferralCode();
  dispatch(AccountAction.init, {});
  storeInvitation('ANN');
  storeInvitation('BEN');
  expect(await firstValueFrom(getReferralCode())).toBe('ANN');
  // The inviter's code of a shared bot comes from the server, other codes from links.
  storeInvitation('EVE', { isFromServer: true });
  expect(await firstValueFrom(getReferralCode())).toBe('EVE');
  // The argument is evaluated while the spy still passes calls to the real clock, so time stands
  // at exactly one day from now. EVE no longer counts, and a code from a link is accepted.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + day);
  storeInvitation('BEN');
  expect(await firstValueFrom(getReferralCode())).toBe('BEN');
});
