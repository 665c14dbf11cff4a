import { type Data, defineRecord, figure, recordsOf, toNumberOrNaN, word } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { named } from '@/network/named';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { address, blank, decimal } from './fields';

export const ApproveStatus = named('approved', 'pending', 'unapproved');
export type ApproveStatus = keyof typeof ApproveStatus;

/** A cancel is an empty transfer to oneself. */
export const GAS_LIMIT_FOR_CANCEL = '21000';
/** What the network's fees are paid in. */
export const GAS_COIN = 'ETH';

/** How soon the network should take a transaction. */
export const GasOptionType = named('slow', 'medium', 'fast');
export type GasOptionType = keyof typeof GasOptionType;

/** The fees of a transaction, in wei for a unit of gas. */
export interface GasFees {
  base_fee: string;
  priority_fee: string;
}
export interface GasOption extends GasFees {
  type: GasOptionType;
  /** How long it will probably take. */
  wait_seconds: number;
}
export interface GasPrice {
  /** Now, in wei for a unit of gas. */
  base_fee: string;
  /** "NaN" where it is unknown. */
  eth_usd_price: string;
  options: GasOption[];
}
const toOption = defineRecord({
  type: word(GasOptionType),
  base_fee: blank,
  priority_fee: blank,
  wait_seconds: figure(),
});
const speeds = Object.values(GasOptionType);
const feeOf = ({ base_fee, priority_fee }: GasFees) => Number(base_fee) + Number(priority_fee);
/** Speeds that go by new names are told apart by what they cost: who pays more is taken sooner. */
const toOptions = (data: Data[]): GasOption[] => {
  const options = data.map(toOption);
  const known = options.flatMap(({ type, ...option }) => (type === 'unknown' ? [] : { ...option, type }));
  if (known.length === options.length || options.length !== speeds.length) return known;
  const inOrder = options.toSorted((one, other) => feeOf(one) - feeOf(other));
  return speeds.flatMap((type, place) => ({ ...inOrder[place]!, type }));
};

const hasFees = ({ base_fee, priority_fee }: Data) =>
  !Number.isNaN(toNumberOrNaN(base_fee)) && !Number.isNaN(toNumberOrNaN(priority_fee));
/** Who offers more than is asked now is still taken when that rises. */
const offers: Record<GasOptionType, number> = { slow: 1, medium: 1.25, fast: 1.5 };
/** Where the service tells one price for all, each speed is a part more of it. */
const optionsOf = (data: Data): GasOption[] =>
  hasFees(data)
    ? speeds.map((type) => {
        const offer = (fee: unknown) =>
          new SafeDecimal(decimal.read(fee)).times(offers[type]).toFixed(0, SafeDecimal.ROUND_UP);
        const { base_fee, priority_fee } = data;
        return {
          type,
          base_fee: offer(base_fee),
          priority_fee: offer(priority_fee),
          wait_seconds: Number.NaN,
        };
      })
    : [];

export const toGasPrice = (data: Data): GasPrice => {
  const told = toOptions(recordsOf(data.options).filter(hasFees));
  return {
    base_fee: blank.read(data.base_fee),
    eth_usd_price: decimal.read(data.eth_usd_price),
    options: told.length ? told : optionsOf(data),
  };
};

export const toRouteQuote = defineRecord({
  in_token: address,
  out_token: address,
  // In the smallest units of their tokens.
  in_amount: blank,
  out_amount: blank,
  min_out_amount: blank,
  /** Percent: "0.5" is 0.5 %. The service tells the one that it recommends. */
  slippage: blank,
  gas_limit: blank,
  /** The router that swaps. */
  contract_address: address,
  price_impact_percent: decimal,
  /** When it came, in milliseconds: the service doesn't say how long it holds. */
  quoted_at: { read: now },
});
export type RouteQuote = ReturnType<typeof toRouteQuote>;

export const toApproval = defineRecord({
  approve_status: word(ApproveStatus),
  /** Who may take the tokens. */
  contract_address: address,
  /** Smallest units. */
  allowance: blank,
});
export interface Approval extends ReturnType<typeof toApproval> {
  approve_status: ApproveStatus;
}
