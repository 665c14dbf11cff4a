import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { getReferralCode, resetLocalReferralCode } from '@/account/referral/pendingReferralCode';
import { AccountAction, type AccountInfo } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/outside';
import { dispatch } from '@/base/store/store';
import { takeInvitation } from './invitation';

test.each<[string, AccountInfo, string, string | null]>([
  ['a guest', {}, 'ANN', 'ANN'],
  ['a user whom nobody has invited', { userId: '7', recommender_code: '' }, 'ANN', 'ANN'],
  ['a user who has an inviter', { userId: '7', recommender_code: 'BEN' }, 'ANN', null],
  ['a user who opens their own link', { userId: '7', referralCode: 'ANN' }, 'ANN', null],
  ['what can be no code', {}, 'ANN & BEN', null],
])('%s: %j is invited by "%s"', async (_, account, code, kept) => {
  enableDeepLinks(new Map());
  resetLocalReferralCode();
  dispatch(AccountAction.init, account);
  takeInvitation(code);
  expect(await firstValueFrom(getReferralCode())).toBe(kept);
});
