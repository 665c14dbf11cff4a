import { map } from 'rxjs';
import { defineRecord, id, list, numberOrUndefined, toOptionalNumber } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';

// The exchange's configuration for conversions. `conversionLimits` combines it with the order book.

/**
 * `…MaxPer`: depth of the order book that conversions may use, as a fraction of the latest price. `…SpreadPer`: sent by the
 * server and passed on by `rulesOf`, but nothing else in the app uses it.
 */
const depth = {
  askMaxPer: numberOrUndefined('askMaxPer'),
  bidMaxPer: numberOrUndefined('bidMaxPer'),
  askSpreadPer: numberOrUndefined('askSpreadPer'),
  bidSpreadPer: numberOrUndefined('bidSpreadPer'),
};
export type Depth = { [Name in keyof typeof depth]?: number };

/**
 * Rules of a pair. Limits for purchases (`ask`) are in the quote coin, those for sales (`bid`) in the base coin. `MinAva` and
 * `MaxAva`: minimum and maximum amount.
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

export const rulesOf = (config: SwapConfig, base: string, quote: string) => {
  const { abLimits = [], interval, regularFee, ...defaultRules } = config;
  const symbol = `${base}_${quote}`;
  const pairRules = abLimits.find((rules) => rules.symbol === symbol);
  if (!pairRules) return { symbol, ...defaultRules, interval, regularFee } satisfies PairRules & SwapConfig;
  // The general depth doesn't apply to a pair with its own rules: if they have no depth, `defaultDepth` is used.
  return {
    ...pairRules,
    askSpreadPer: pairRules.askSpreadPer ?? defaultRules.askSpreadPer,
    bidSpreadPer: pairRules.bidSpreadPer ?? defaultRules.bidSpreadPer,
    interval,
    regularFee,
  };
};
