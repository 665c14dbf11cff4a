import { futuresFee } from '../futures/position';
import { textOf } from '../money';
import { spotFee } from '../spot/trade';

/** Fee rates of a pair, for the app's estimates. */
export const feesOf = (symbol: string) => {
  const { maker, taker } = symbol.includes('.PERP') ? futuresFee : spotFee;
  return { maker: textOf(maker), taker: textOf(taker) };
};

/** Recommended slippage of market orders, relative to the latest price. */
export const advisedSlippage = '0.005';
