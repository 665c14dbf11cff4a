import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { isPositive } from '@/bot/isPositive';
import type { RecurringForm } from '@/bot/orders/recurringPurchase';
import { type CoinShare, sharesAfterChange, sharesByWeight } from '@/bot/rebalance/shares';
import { type Data, toOptionalText, toRecordList } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Values of the form for recurring purchases. The kind of bot decides whether the plan buys one coin or several (`isBasket`):
 * - One coin: its settings are `interval` and `priceLimit`. `coins` and `own` aren't used.
 * - Several coins: each has its settings in `own`. `interval` applies to coins without an interval there, and `priceLimit` isn't
 *   used.
 */
export type RecurringDraft = Omit<RecurringForm, 'symbol' | 'coins' | 'own'> & {
  coins: readonly CoinShare[];
  /** Settings of each coin by its pair, such as "BTC/USDT". */
  own: NonNullable<RecurringForm['own']>;
};

/** All fields except `amount` and `priceLimit`, which are only valid for the pair that they were entered for. */
export const fieldsKeptForOtherPairs = [
  'interval',
  'startTime',
  'coins',
  'own',
  'isStaking',
] as const satisfies readonly (keyof RecurringDraft)[];

/** Coins of a copied plan, with their shares of each purchase. */
const copiedCoins = (coins: readonly Data[], quote: string): CoinShare[] => {
  const volumes = coins.map(({ per_volume: volume }) => toOptionalText(volume) ?? '0');
  const total = volumes.reduce((sum, volume) => sum.plus(volume), new SafeDecimal(0));
  const shares = isPositive(total) ? sharesByWeight(volumes) : [];
  return coins.map(({ base }, i) => ({ key: `${String(base)}/${quote}`, percent: shares[i] ?? '' }));
};

/** Settings of a single coin. An interval is only included if it differs from that of the plan. */
const ownSettingsOf = (coin: Data, planInterval: string) => {
  const interval = toOptionalText(coin.interval);
  return {
    ...(interval && interval !== planInterval && { interval }),
    priceLimit: numberFieldValue(coin.price_limit),
  };
};

/** Initial values, taken from the copied plan if there is one. */
export const draftOf = ({ symbol: { quote }, seed }: BotFormProps): RecurringDraft => {
  const data = seed ? botData(seed.order) : {};
  const records = toRecordList(data.coins);
  const coins = copiedCoins(records, quote);
  const defaultCoins = sharesAfterChange([`BTC/${quote}`, `ETH/${quote}`], []);
  // A plan with a single coin has no `coins`, but the settings of its coin directly in `data`.
  const firstCoin = records[0] ?? data;
  // In seconds, daily by default. The first coin's interval becomes that of the plan.
  const interval = toOptionalText(firstCoin.interval) ?? '86400';
  return {
    amount: enteredAmountOf(seed, quote),
    interval,
    own: Object.fromEntries(records.map((coin, i) => [coins[i]?.key, ownSettingsOf(coin, interval)])),
    // Only used for a single coin.
    priceLimit: numberFieldValue(firstCoin.price_limit),
    coins: coins.length ? coins : defaultCoins,
    isStaking: data.staking !== false,
  };
};
