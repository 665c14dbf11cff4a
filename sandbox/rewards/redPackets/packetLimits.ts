// Simulates the limits of red packets.

import { kycOf } from '../../account/kycService';
import { utcDayStart } from '../../core/clock';
import type { World } from '../../core/service';
import { usdPriceOf } from '../../exchange/core';
import type { Exchange } from '../../exchange/exchange';
import { formatMoney, money, multiply, sumOf, zeroIfNegative } from '../../exchange/money';

/** Minimum of a share and maximum of a packet, by coin. */
export const amountLimits = {
  default: { min: '0.01', max: '100000' },
  USDT: { min: '0.01', max: '2000' },
  USDC: { min: '0.01', max: '2000' },
  BTC: { min: '0.000001', max: '0.03' },
  ETH: { min: '0.00001', max: '0.8' },
  BNB: { min: '0.0001', max: '3' },
  SOL: { min: '0.0001', max: '15' },
};

export const limitsOf = (coin: string) => {
  const { min, max } =
    Object.entries(amountLimits).find(([name]) => name === coin)?.[1] ?? amountLimits.default;
  return { least: money(min), most: money(max) };
};

/** Daily limits in US dollars, by verification level. */
const dailyLimits = ['0', '1000', '5000'];

/** Remaining limit for today. Returned amounts still count as used. */
export const senderLimitOf = (world: World, exchange: Exchange, userId: string) => {
  const { kycLevel } = kycOf(world, userId);
  const limit = money(dailyLimits[kycLevel] ?? 0);
  const today = utcDayStart(exchange.events.now());
  const packetsToday = exchange.packets.of(userId, 'send').filter(({ createTime }) => createTime >= today);
  const usedLimit = sumOf(packetsToday, ({ coin, total, createTime }) =>
    multiply(usdPriceOf(exchange, coin, createTime), total),
  );
  const left = zeroIfNegative(limit - usedLimit);
  const wire = {
    day_limit: formatMoney(limit),
    day_used: formatMoney(usedLimit),
    day_left: formatMoney(left),
    kyc_level: kycLevel,
  };
  return { left, wire };
};
