import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { isPositive } from '@/bot/isPositive';
import type { RecurringForm } from '@/bot/orders/recurringPurchase';
import { type CoinShare, sharesAfterChange, sharesByWeight } from '@/bot/rebalance/shares';
import { type Data, toOptionalText, toRecordList } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Values of the form for recurring purchases. */
export type RecurringDraft = Omit<RecurringForm, 'symbol' | 'coins' | 'own'> & {
  coins: readonly CoinShare[];
  /** Settings of single coins that differ from the plan, with the keys of the pairs. */
  own: NonNullable<RecurringForm['own']>;
};

/** Fields that stay when the user selects another pair. The price limits in `own` do too, as they name the pairs they belong to. */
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
  // In plans with a single coin, the settings of the coin are directly in `data`.
  const [firstCoin = data] = records;
  // In seconds, daily by default. The first coin's interval becomes that of the plan.
  const interval = toOptionalText(firstCoin.interval) ?? '86400';
  return {
    amount: enteredAmountOf(seed, quote),
    interval,
    own: Object.fromEntries(records.map((coin, i) => [coins[i]?.key, ownSettingsOf(coin, interval)])),
    priceLimit: numberFieldValue(firstCoin.price_limit),
    coins: coins.length ? coins : sharesAfterChange([`BTC/${quote}`, `ETH/${quote}`], []),
    isStaking: data.staking !== false,
  };
};
