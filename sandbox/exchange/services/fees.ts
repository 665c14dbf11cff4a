import { futuresFee } from '../futures/position';
import { textOf } from '../money';
import { spotFee } from '../spot/trade';

/** The fees of a pair, by which the app shows what a trade will cost. */
export const feesOf = (symbol: string) => {
  const { maker, taker } = symbol.includes('.PERP') ? futuresFee : spotFee;
  return { maker: textOf(maker), taker: textOf(taker) };
};

/** How far from the latest price an order at the market may go, as the exchange advises: a part of it. */
export const advisedSlippage = '0.005';
