import {
  type Data,
  defineRecord,
  enumValue,
  numberOrNaN,
  toNumberOrNaN,
  toRecordList,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import { address, textOrEmpty, decimal } from './fields';

// Data that the wallet's transactions need from its server: network fees ("gas"), quotes for swapping tokens, and approvals, which
// allow a contract to use the user's tokens.

/** Whether a contract may use the user's tokens. `pending`: the transaction that allows it is not complete yet. */
export const ApproveStatus = stringEnum('approved', 'pending', 'unapproved');
export type ApproveStatus = keyof typeof ApproveStatus;

/** Gas of a plain transfer: a transaction is cancelled by replacing it with an empty transfer to the user's own address. */
export const GAS_LIMIT_FOR_CANCEL = '21000';
/** Coin that pays the network fees. */
export const GAS_COIN = 'ETH';

/** Speed of a transaction. */
export const GasOptionType = stringEnum('slow', 'medium', 'fast');
export type GasOptionType = keyof typeof GasOptionType;

/** Fees of a transaction, in wei per unit of gas. */
export interface GasFees {
  base_fee: string;
  priority_fee: string;
}
export interface GasOption extends GasFees {
  type: GasOptionType;
  /** Estimated duration. */
  wait_seconds: number;
}
export interface GasPrice {
  /** Current base fee of the network, in wei per unit of gas. */
  base_fee: string;
  /** "NaN" if unknown. */
  eth_usd_price: string;
  options: GasOption[];
}
// In the records below, fields that the server omits are "" if they have the type `textOrEmpty`, and "NaN" for `decimal`.

const toOption = defineRecord({
  type: enumValue(GasOptionType),
  base_fee: textOrEmpty,
  priority_fee: textOrEmpty,
  wait_seconds: numberOrNaN(),
});
const speeds = Object.values(GasOptionType);
/** Total fee per unit of gas. */
const totalFeeOf = ({ base_fee, priority_fee }: GasFees) => Number(base_fee) + Number(priority_fee);
/**
 * Reads the options. If some have unknown names, but there is one per speed, the cheapest one is "slow", and so on. Otherwise,
 * leaves out those with unknown names.
 */
const toOptions = (data: Data[]): GasOption[] => {
  const options = data.map(toOption);
  const namedOptions = options.flatMap(({ type, ...option }) =>
    type === 'unknown' ? [] : { ...option, type },
  );
  const haveAllNames = namedOptions.length === options.length;
  const canNameByFee = options.length === speeds.length;
  if (haveAllNames || !canNameByFee) return namedOptions;
  const cheapestFirst = options.toSorted((a, b) => totalFeeOf(a) - totalFeeOf(b));
  return speeds.flatMap((type, index) => ({ ...cheapestFirst[index]!, type }));
};

const hasFees = ({ base_fee, priority_fee }: Data) =>
  !Number.isNaN(toNumberOrNaN(base_fee)) && !Number.isNaN(toNumberOrNaN(priority_fee));
/** Factors that keep a transaction fast enough if the fees rise after it was sent. */
const speedFactors: Record<GasOptionType, number> = { slow: 1, medium: 1.25, fast: 1.5 };
/** Calculates an option per speed if the server sends a single price. */
const calculateOptions = (data: Data): GasOption[] => {
  if (!hasFees(data)) return [];
  return speeds.map((type) => {
    const scaledFee = (fee: unknown) =>
      new SafeDecimal(decimal.read(fee)).times(speedFactors[type]).toFixed(0, SafeDecimal.ROUND_UP);
    return {
      type,
      base_fee: scaledFee(data.base_fee),
      priority_fee: scaledFee(data.priority_fee),
      wait_seconds: Number.NaN,
    };
  });
};

export const toGasPrice = (data: Data): GasPrice => {
  const knownOptions = toOptions(toRecordList(data.options).filter(hasFees));
  return {
    base_fee: textOrEmpty.read(data.base_fee),
    eth_usd_price: decimal.read(data.eth_usd_price),
    options: knownOptions.length ? knownOptions : calculateOptions(data),
  };
};

export const toRouteQuote = defineRecord({
  in_token: address,
  out_token: address,
  // `in` is the paid token, `out` the bought one. The amounts are in smallest units.
  in_amount: textOrEmpty,
  out_amount: textOrEmpty,
  min_out_amount: textOrEmpty,
  /** Percent: "0.5" is 0.5%. The server may have used its recommended slippage instead of the requested one. */
  slippage: textOrEmpty,
  gas_limit: textOrEmpty,
  /** Contract that executes the swap. */
  contract_address: address,
  price_impact_percent: decimal,
  /** Time of the response in milliseconds. The server doesn't say how long the quote is valid. */
  quoted_at: { read: now },
});
export type RouteQuote = ReturnType<typeof toRouteQuote>;

export const toApproval = defineRecord({
  approve_status: enumValue(ApproveStatus),
  /** Contract that may use the tokens. */
  contract_address: address,
  /** In smallest units. */
  allowance: textOrEmpty,
});
/** An approval whose status is known: the query `approveStatus` derives it if the server sends an unknown one. */
export interface Approval extends ReturnType<typeof toApproval> {
  approve_status: ApproveStatus;
}
