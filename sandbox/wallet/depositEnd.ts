// Simulates the decision whether a deposit is credited.

import type { World } from '../core/service';
import { type ExchangeCore, usdPriceOf } from '../exchange/core';
import { money, multiply } from '../exchange/money';
import type { DepositOutcome, Movement } from './movements';
import { walletRestrictionsOf } from './walletUsers';
import { nameOf, travelRuleThreshold } from './withdrawal/travelRule';

/** Result of a deposit: very small ones are not credited, large ones need the user's name if the travel rule applies. */
export const depositOutcomeOf = (
  world: World,
  core: Pick<ExchangeCore, 'market' | 'priceOf'>,
  { userId, entry, amount }: Pick<Movement, 'userId' | 'entry' | 'amount'>,
): DepositOutcome => {
  if (amount < money(entry.minDeposit)) return 'ABNORMAL';
  const isLarge = multiply(usdPriceOf(core, entry.coin), amount) >= travelRuleThreshold;
  const needsName = walletRestrictionsOf(world, userId).hasTravelRule && !nameOf(world, userId).last_name_en;
  return isLarge && needsName ? 'TR_IRREGULAR' : 'CONFIRMED';
};
