// Simulates the limits of withdrawals.

import { kycOf } from '../../account/kycService';
import { utcDayStart } from '../../core/clock';
import type { World } from '../../core/service';
import { usdPriceOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { formatMoney, money, multiply, sumOf } from '../../exchange/money';

/** Withdrawal limits in dollars by verification level: `once` for a single withdrawal, `daily` for all of a UTC day. */
const levels = [
  { kyc_level: 0, once: '2000', daily: '2000' },
  { kyc_level: 1, once: '50000', daily: '100000' },
  { kyc_level: 2, once: '500000', daily: '1000000' },
];
export const quotaRules = { unit: 'USD', levels };

/** The user's limits for today, also as sent to the app (`wire`). Failed withdrawals don't count. */
export const quotaOf = (world: World, exchange: Exchange, userId: string) => {
  const { once = '0', daily = '0' } = levels[kycOf(world, userId).kycLevel] ?? {};
  const today = utcDayStart(exchange.events.now());
  const withdrawals = exchange.movements
    .of(userId)
    .filter(({ type, time, status }) => type === 'withdraw' && time >= today && !failedStatuses.has(status));
  const used = sumOf(withdrawals, ({ entry, amount }) => multiply(usdPriceOf(exchange, entry.coin), amount));
  const remaining = money(daily) - used;
  const remain = remaining > 0n ? remaining : 0n;
  return {
    once: money(once),
    remain,
    wire: { once, daily, used: formatMoney(used), remain: formatMoney(remain) },
  };
};
/** `RARUDA_REJECTED`: rejected by the wallet. `TR_EXCEPTION`: stopped by the travel rule. */
const failedStatuses: ReadonlySet<string> = new Set([
  'CANCELED',
  'REJECTED',
  'RARUDA_REJECTED',
  'FAILED',
  'TR_EXCEPTION',
]);
