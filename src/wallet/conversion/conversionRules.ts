import { map } from 'rxjs';
import { defineRecord, id, list, numberOrUndefined, toOptionalNumber } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';

// The exchange's configuration for conversions of one coin into another at the market price. `conversionLimits` combines it with
// the order book into the minimum and maximum amount. Fields with `ask` apply to purchases, those with `bid` to sales.

/**
 * Both the general rules and those of a pair contain these fields:
 *
 * - `…MaxPer`: how far from the latest price a conversion may use the order book, as a fraction of that price. The general value
 *   only applies to pairs without rules of their own.
 * - `…SpreadPer`: the spread, which the app doesn't use. The general value applies to all pairs without a spread of their own.
 */
const depth = {
  askMaxPer: numberOrUndefined('askMaxPer'),
  bidMaxPer: numberOrUndefined('bidMaxPer'),
  askSpreadPer: numberOrUndefined('askSpreadPer'),
  bidSpreadPer: numberOrUndefined('bidSpreadPer'),
};
export type Depth = { [Name in keyof typeof depth]?: number };

/**
 * Rules of a pair. `…MinAva` and `…MaxAva`: minimum and maximum amount, for purchases in the quote coin, for sales in the base
 * coin.
 */
const readPair = defineRecord({
  ...depth,
  /** "BTC_USDT" */
  symbol: id(),
  askMinAva: numberOrUndefined('askMinAva'),
  askMaxAva: numberOrUndefined('askMaxAva'),
  bidMinAva: numberOrUndefined('bidMinAva'),
  bidMaxAva: numberOrUndefined('bidMaxAva'),
});
export type PairRules = Partial<ReturnType<typeof readPair>>;

/** The configuration contains fractions or percent. No fee is as high as 1%, so values from 0.01 on are percent. */
const feeOf = (value: unknown) => {
  const fee = toOptionalNumber(value);
  return fee !== undefined && fee >= 0.01 ? new SafeDecimal(fee).div(100).toNumber() : fee;
};

export const readConfig = defineRecord({
  ...depth,
  /** Rules of single pairs, which replace the general ones. */
  abLimits: list(readPair, 'abLimits'),
  /** Milliseconds between updates of the order book. */
  interval: numberOrUndefined(),
  /** Fee rate of a conversion, as a fraction. */
  regularFee: { from: 'regularFee', read: feeOf },
});
type SwapConfig = Partial<Omit<ReturnType<typeof readConfig>, 'abLimits'>> & {
  abLimits?: readonly PairRules[];
};

/** Rules for conversions. */
export const useSwapConfig = (): SwapConfig | undefined =>
  useQuery({
    key: ['wallet', 'swap', 'config'],
    queryFn: () =>
      Network.getCDN(`${getHostConfig().configHost}/statics/common/trade/swap_config_v3.json`).pipe(
        map(readConfig),
      ),
    staleTime: 5 * minute,
  }).data;

/** Rules for one pair: its own ones, or the general ones for pairs without an entry in `abLimits`. */
export const rulesOf = (config: SwapConfig, base: string, quote: string) => {
  const { abLimits = [], interval, regularFee, ...defaultRules } = config;
  const symbol = `${base}_${quote}`;
  const pairRules = abLimits.find((rules) => rules.symbol === symbol);
  if (!pairRules) return { symbol, ...defaultRules, interval, regularFee } satisfies PairRules & SwapConfig;
  return {
    // If `…MaxPer` is missing here, `conversionLimits` uses its default, not the general value.
    ...pairRules,
    askSpreadPer: pairRules.askSpreadPer ?? defaultRules.askSpreadPer,
    bidSpreadPer: pairRules.bidSpreadPer ?? defaultRules.bidSpreadPer,
    interval,
    regularFee,
  };
};
