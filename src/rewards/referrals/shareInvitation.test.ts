import { expect, test, vi } from 'vitest';
import { accountInfo } from '@/account/state/accountInfo';
import type { ShareCode } from './rebateRecords';
import { maxFriendsShareOf } from './shareInvitation';

const codeOf = (code: Partial<ShareCode>) => code as ShareCode;

test('the displayed share of a code is its highest one of all products', () => {
  vi.spyOn(accountInfo, 'read').mockReturnValue({ referralCode: 'MINE' });
  const codes = [
    // The server can omit the code of the default entry, which is the account's own one.
    codeOf({ share_code: '', default: 1, param_ratio: '0.05', trelm_param_ratio: '0.1' }),
    codeOf({ share_code: 'OTHER', param_ratio: '0.2', prep_param_ratio: 'unknown' }),
    // Has no share for any product.
    codeOf({ share_code: 'KEPT' }),
  ];
  // "GONE" is not in the list.
  expect(['MINE', 'OTHER', 'KEPT', 'GONE'].map((code) => maxFriendsShareOf(codes, code))).toEqual([
    0.1, 0.2, 0, 0,
  ]);
});
