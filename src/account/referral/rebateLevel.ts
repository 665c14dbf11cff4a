import { map, type Observable } from 'rxjs';
import type { RebateLevelInfo } from '@/account/state/accountInfo';
import {
  defineRecord,
  id,
  nested,
  numberOrUndefined,
  numberOrZero,
  optionalNested,
  text,
} from '@/network/answer/fields';
import { requestRebate } from './rebateRequest';

/** Percentage of their friends' fees that users receive, or "pro" for the level above 30. */
export const RebateLevel = {
  rebate0: '0',
  rebate10: '10',
  rebate20: '20',
  rebate25: '25',
  rebate30: '30',
  rebatePro: 'pro',
} as const;

/** `invite_number`: number of invited users that the level requires. */
const readLevel = defineRecord({ level: text(), invite_number: numberOrUndefined(), icon: id() });
const readRebateLevel = defineRecord({
  rebate_level: text(),
  current_level: nested(readLevel),
  next_level: optionalNested(readLevel),
  current_invite_number: numberOrZero(),
});

const { rebate0, rebate20 } = RebateLevel;

export const requestRebateLevel = (): Observable<RebateLevelInfo> =>
  requestRebate('/level/', { name: 'getRebateLevelInfo', maxRetryCount: 3 }).pipe(
    map(readRebateLevel),
    map(({ rebate_level, current_level, next_level, current_invite_number }) => ({
      currentLevel: {
        // Both fields contain the level, and servers can omit either.
        level: rebate_level ?? current_level.level ?? rebate0,
        inviteNumber: current_level.invite_number ?? 0,
        icon: current_level.icon,
      },
      ...(next_level && {
        nextLevel: {
          // Defaults to the next level of new users.
          level: next_level.level ?? rebate20,
          inviteNumber: next_level.invite_number ?? 2,
          icon: next_level.icon,
        },
      }),
      currentInviteNumber: current_invite_number,
    })),
  );

/**
 * Level of new users, which callers also use if the request fails. `icon` is a file name of the server, which no view uses at
 * present.
 */
export const defaultRebateLevel: RebateLevelInfo = {
  currentLevel: { level: rebate0, inviteNumber: 0, icon: 'commission_25_inactive.png' },
  nextLevel: { level: rebate20, inviteNumber: 2, icon: 'commission_25.png' },
  currentInviteNumber: 0,
};
