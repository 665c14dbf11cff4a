import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { percentOf } from '@/bot/create/formNumbers';
import { SlippageType } from '@/bot/terms';
import { toOptionalText, toRecordList } from '@/network/answer/fields';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';

// Maximum slippage of a rebalancing bot, as a fraction (0.01 is 1%). The user has one setting for all coins, but requests and
// records have a value for each coin.

export interface SlippageSettings {
  /** Lowest and highest slippage of the bot's coins. Requests are built from the other fields. */
  min: number;
  max: number;
  /** The limit for all coins. Only used if `type` is `MANUAL`. */
  manualValue?: number;
  /** `AI` uses the recommended value of each coin. */
  type: SlippageType;
  /** False if the slippage is unlimited. */
  enable: boolean;
}

/** Range of limits that the user can enter, besides 0 for no limit. Higher ones would offer no protection. */
export const SLIPPAGE_RANGE = { MIN: '0.000001', MAX: '0.05' } as const;

export const isWithinSlippageRange = (slippage: Numeric): boolean => {
  const value = new SafeDecimal(slippage);
  return value.greaterThanOrEqualTo(SLIPPAGE_RANGE.MIN) && value.lessThanOrEqualTo(SLIPPAGE_RANGE.MAX);
};

export interface RecommendedSlippage {
  base: string;
  /** As a fraction: 0.005 is 0.5%. */
  slippage: Numeric;
}

/**
 * Derives the setting from the values of the coins. If they differ, they are the recommended ones, as a manual limit is the same
 * for all coins. Recommended values that happen to be equal are read as a manual limit, which has the same effect. If all are 0,
 * there is no limit. Undefined if one is unknown.
 */
export const getSlippageSettingsByCoins = (
  coins: readonly { slippage: Numeric }[],
): SlippageSettings | undefined => {
  const values = coins.map(({ slippage }) => new SafeDecimal(slippage).toNumber());
  if (values.some(Number.isNaN)) return undefined;
  const [min, max] = values.length ? [Math.min(...values), Math.max(...values)] : [0, 0];
  const enable = max > 0;
  return max > min
    ? { min, max, enable, type: SlippageType.AI }
    : { min, max, enable, type: SlippageType.MANUAL, manualValue: min };
};

/** For coins without a recommended value. */
const defaultSlippage = '0.001';

interface Choice {
  settings: Pick<SlippageSettings, 'type' | 'enable' | 'manualValue'>;
  recommendValue?: readonly RecommendedSlippage[];
  symbols?: readonly { base: string; quote: string }[];
}

/** Slippage limit of each coin for a request. "0" means no limit. */
export const getSymbolSlippages = ({ settings, recommendValue = [], symbols = [] }: Choice) => {
  const recommended = new Map(recommendValue.map(({ base, slippage }) => [base, slippage]));
  const slippageOf = (base: string): Numeric => {
    if (!settings.enable) return 0;
    return settings.type === SlippageType.AI
      ? (recommended.get(base) ?? defaultSlippage)
      : (settings.manualValue ?? 0);
  };
  return symbols.map(({ base, quote }) => ({
    base,
    quote,
    slippage: new SafeDecimal(slippageOf(base)).toFixed(),
  }));
};

const percentText = (fraction: Numeric) => ratioText(fraction, 4);
const rangeText = (min: number, max: number) =>
  $st('trading_bot_sr_slippage_value_display', { min: percentOf(min), max: percentOf(max) });

/**
 * `display` is the text for the setting: "Off", a percentage, or the range of the recommended values. Nothing in the app uses the
 * other fields at present: `isAI` says that the text is a range, from `min` to `max`.
 */
export const getSlippageDisplayValueBySettings = ({
  settings,
  recommendValue = [],
  symbols = [],
}: Choice) => {
  if (!settings.enable) return { isAI: false, display: $st('fm_staking_disabled') };
  if (settings.type === SlippageType.MANUAL)
    return { isAI: false, display: settings.manualValue ? percentText(settings.manualValue) : '--' };
  if (!symbols.length) return { isAI: false, display: '--' };
  // Without recommendations, each coin gets the default.
  if (!recommendValue.length) return { isAI: false, display: percentText(defaultSlippage) };
  const recommendedValues = recommendValue.map(({ slippage }) => new SafeDecimal(slippage).toNumber());
  const [min, max] = [Math.min(...recommendedValues), Math.max(...recommendedValues)];
  return { min, max, isAI: true, display: rangeText(min, max) };
};

/** Text for the limits that the coins of a bot have: "Off", a percentage, or their range. Undefined if one is unknown. */
export const slippageTextOfCoins = (coins: readonly { slippage: Numeric }[]): string | undefined => {
  const settings = getSlippageSettingsByCoins(coins);
  if (!settings) return undefined;
  const { min, max, enable } = settings;
  if (!enable) return $st('fm_staking_disabled');
  return max > min ? rangeText(min, max) : percentText(max);
};

const url = (path: string) => `${hosts().tradingBotApiHost}/${ExchangeOrderType.SR}/${path}/`;

/** Leaves out coins without a recommendation. Views load it through `recommendedSlippage`, which caches it. */
export const srRecommendSlippage = (request: Fields): Observable<RecommendedSlippage[]> =>
  queryWithBody(url('recommend_slippage'), request, { authType: AuthType.Access }).pipe(
    map((response) =>
      toRecordList(response).flatMap(({ base, slippage }) => {
        const value = toOptionalText(slippage);
        return value === undefined ? [] : [{ base: String(base), slippage: value }];
      }),
    ),
  );

/** Recommended slippage for each coin. */
export const recommendedSlippage = (
  bases: readonly string[],
  quote: string,
): ServerQuery<RecommendedSlippage[]> => ({
  key: ['rebalanceSlippage', quote, ...bases],
  queryFn: () => srRecommendSlippage({ quote, portfolio: bases.map((base) => ({ base, quote })) }),
});
