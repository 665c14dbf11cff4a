// Finds the simulated user with a referral code.

import type { Account } from '../../account/accounts';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { World } from '../../core/service';
import { accountWithId } from '../../wallet/walletUsers';
import { findCode } from '../referrals/shareCodes';

/** Returns the user with this referral code, which senders can add to a packet. Throws if the code doesn't exist. */
export const ownerOfCode = (world: World, code: unknown): Account => {
  const owner = accountWithId(world, findCode(world, code)?.userId);
  if (!owner) throw new RejectedRequestError(40301008, 'no such invitation code');
  return owner;
};
