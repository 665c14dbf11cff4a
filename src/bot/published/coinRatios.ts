import { listingOf } from '@/bot/list/listings';
import {
  type Data,
  toDecimalText,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';

// Some published bots trade several coins. A copy distributes its investment among them like the leader.

export interface CoinRatio {
  base: string;
  /** Fraction of the investment, such as "0.3", or "NaN" if unknown. */
  ratio: string;
  /** Signal for this coin, in the form in which the server stores it. */
  signal?: unknown;
}

/** A signal as the server has sent it. Undefined if it is empty: either an empty text, or an object whose first value is empty. */
const signalOf = (param: unknown): unknown => {
  const content = isRecord(param) ? Object.values(param)[0] : param;
  return content ? param : undefined;
};

const knownRatios = ({ order_param_option: options }: Data): CoinRatio[] =>
  toRecordList(toRecordOrEmpty(options).investment_ratio).map(({ base, ratio, signal_param }) => ({
    base: toOptionalText(base) ?? '',
    ratio: toDecimalText(ratio),
    signal: signalOf(signal_param),
  }));

/** For copied signals with several coins, the server may list only the coins. */
const unknownRatios = ({ hm_order_type: type, base_list: coins }: Data): CoinRatio[] => {
  const bases = Array.isArray(coins) && listingOf(String(type))?.copySource === 'signals' ? coins : [];
  return bases.length > 1 ? bases.map((base) => ({ base: String(base), ratio: 'NaN' })) : [];
};

/** Reads the ratios from the public data of a bot. Empty for a single pair. */
export const ratiosOf = (publicData: Data): CoinRatio[] => {
  const ratios = knownRatios(publicData);
  return ratios.length ? ratios : unknownRatios(publicData);
};
