// Returns the fee rates of the simulated exchange.

import { futuresFee } from '../futures/position';
import { formatMoney } from '../money';
import { spotFee } from '../spot/trade';

/** Fee rates of a pair, for the app's estimates. */
export const feesOf = (symbol: string) => {
  const { maker, taker } = symbol.includes('.PERP') ? futuresFee : spotFee;
  return { maker: formatMoney(maker), taker: formatMoney(taker) };
};

/** Recommended slippage of market orders, relative to the latest price. */
export const advisedSlippage = '0.005';
