import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnown } from '../amounts';
import type { GasOptionType, GasPrice } from '../records/operations';
import type { ChosenFees } from './choices';
import { calculateNetworkFeeWithDecimal, useGasPrice } from './fees';

/** A fee at a glance: a few digits, and never less than is paid. */
export const shortFee = (fee: string) =>
  new SafeDecimal(fee).toSignificantDigits(3, SafeDecimal.ROUND_UP).toFixed();

/** What a speed costs; nothing while something of it is unknown. */
export const feesOf = (
  price: GasPrice | undefined,
  type: GasOptionType,
  gas_limit: string | undefined,
): ChosenFees | undefined => {
  const option = price?.options.find((one) => one.type === type);
  const fee = calculateNetworkFeeWithDecimal(option, gas_limit);
  if (!option || gas_limit === undefined || !isKnown(fee)) return undefined;
  const { base_fee, priority_fee } = option;
  return { type, base_fee, priority_fee, gas_limit, fee };
};

/** What the chosen speed costs now, block for block. `tx_id`: of a waiting transaction that is to be replaced. */
export const useChosenFees = (type: GasOptionType, gas_limit: string | undefined, tx_id?: string) =>
  feesOf(useGasPrice(true, tx_id).data, type, gas_limit);
