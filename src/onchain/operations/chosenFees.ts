import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnown } from '@/onchain/amounts';
import type { GasFees, GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { ChosenFees } from './choices';
import { calculateNetworkFeeWithDecimal, useGasPrice } from './fees';

/** A fee at a glance: a few digits, and never less than is paid. */
export const shortFee = (fee: string) =>
  new SafeDecimal(fee).toSignificantDigits(3, SafeDecimal.ROUND_UP).toFixed();

/** The network lets a transaction take the place of a waiting one only where both fees are a tenth higher. */
const raises: Record<GasOptionType, number> = { slow: 1.1, medium: 1.25, fast: 1.5 };
const above = (option: GasFees, paid: GasFees, raise: number): GasFees => {
  const higher = (name: keyof GasFees) =>
    isKnown(paid[name]) && isKnown(option[name])
      ? SafeDecimal.max(option[name], new SafeDecimal(paid[name]).times(raise).ceil()).toFixed()
      : option[name];
  return { base_fee: higher('base_fee'), priority_fee: higher('priority_fee') };
};

/** What a speed costs; nothing while something of it is unknown. `paid`: by a waiting transaction that is to be replaced. */
export const feesOf = (
  price: GasPrice | undefined,
  type: GasOptionType,
  gas_limit: string | undefined,
  paid?: GasFees,
): ChosenFees | undefined => {
  const offered = price?.options.find((one) => one.type === type);
  const option = offered && paid ? above(offered, paid, raises[type]) : offered;
  const fee = calculateNetworkFeeWithDecimal(option, gas_limit);
  if (!option || gas_limit === undefined || !isKnown(fee)) return undefined;
  const { base_fee, priority_fee } = option;
  return { type, base_fee, priority_fee, gas_limit, fee };
};

/** What the chosen speed costs now, block for block. */
export const useChosenFees = (type: GasOptionType, gas_limit: string | undefined, paid?: GasFees) =>
  feesOf(useGasPrice().data, type, gas_limit, paid);
