import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber } from '@/onchain/amounts';
import type { GasFees, GasOptionType, GasPrice } from '@/onchain/records/operations';
import type { ChosenFees } from './choices';
import { calculateNetworkFeeWithDecimal, useGasPrice } from './fees';

/** Rounds a fee up to three significant digits, for display. */
export const shortFee = (fee: string) =>
  new SafeDecimal(fee).toSignificantDigits(3, SafeDecimal.ROUND_UP).toFixed();

/** The network replaces a pending transaction only if its base fee and its priority fee are both raised by at least 10%. */
const replacementFactors: Record<GasOptionType, number> = { slow: 1.1, medium: 1.25, fast: 1.5 };
const raiseFees = (currentFees: GasFees, replacedFees: GasFees, factor: number): GasFees => {
  const raisedFee = (name: keyof GasFees) => {
    const [currentFee, replacedFee] = [currentFees[name], replacedFees[name]];
    if (!isKnownNumber(currentFee) || !isKnownNumber(replacedFee)) return currentFee;
    return SafeDecimal.max(currentFee, new SafeDecimal(replacedFee).times(factor).ceil()).toFixed();
  };
  return { base_fee: raisedFee('base_fee'), priority_fee: raisedFee('priority_fee') };
};

/**
 * Fees for a speed; `undefined` if unknown. Contains the fees in wei per unit of gas, and the maximum total `fee` in ETH.
 * `replacedFees`: fees of a pending transaction that is to be replaced.
 */
export const feesOf = (
  gasPrice: GasPrice | undefined,
  type: GasOptionType,
  gas_limit: string | undefined,
  replacedFees?: GasFees,
): ChosenFees | undefined => {
  const currentFees = gasPrice?.options.find((option) => option.type === type);
  if (!currentFees || gas_limit === undefined) return undefined;
  const gasFees = replacedFees ? raiseFees(currentFees, replacedFees, replacementFactors[type]) : currentFees;
  const fee = calculateNetworkFeeWithDecimal(gasFees, gas_limit);
  if (!isKnownNumber(fee)) return undefined;
  const { base_fee, priority_fee } = gasFees;
  return { type, base_fee, priority_fee, gas_limit, fee };
};

/**
 * Estimated seconds for a speed; `NaN` if unknown. A replacement has to raise the fees of its transaction, and can thereby reach
 * those of a faster option.
 */
export const waitSecondsOf = (
  gasPrice: GasPrice | undefined,
  type: GasOptionType,
  replacedFees?: GasFees,
): number => {
  // The duration doesn't depend on the gas limit.
  const fees = feesOf(gasPrice, type, '0', replacedFees);
  if (!gasPrice || !fees) return Number.NaN;
  const isReached = (option: GasFees) =>
    Number(option.base_fee) <= Number(fees.base_fee) &&
    Number(option.priority_fee) <= Number(fees.priority_fee);
  return Math.min(...gasPrice.options.filter(isReached).map(({ wait_seconds }) => wait_seconds));
};

/** Current fees for a speed, updated with each block. */
export const useChosenFees = (type: GasOptionType, gas_limit: string | undefined, replacedFees?: GasFees) =>
  feesOf(useGasPrice().data, type, gas_limit, replacedFees);
