// Simulates the quotes for swaps.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { divide, type Money, money, moneyToNumber, multiply } from '../../exchange/money';
import type { Market } from '../../market/market';
import { type ChainToken, eth, liquidityOf, priceOfToken, textOfNumber } from '../tokens';
import { priceMoney } from './flows';
import { wholeUnits } from './units';

/** Contract that swaps tokens. It needs an approval for each token. */
export const routerAddress = `0x${'5a9b'.repeat(10)}`;
const poolFee = 0.003;

const toMoney = (value: number): Money => money(textOfNumber(value));

/** Price impact of a swap as a fraction: the part of the value that is lost in the liquidity pools of the tokens. */
const impactOf = (market: Market, tokens: ChainToken[], dollars: number) => {
  const remainingPart = tokens.reduce(
    // Only half of a pool's liquidity is in the token itself.
    (remaining, token) => remaining / (1 + dollars / Math.max(1, liquidityOf(market, token) / 2)),
    1,
  );
  return 1 - remainingPart;
};

/** Amount received for a swap, before the taxes of the tokens' contracts, and its price impact as a fraction. */
export const quoteAt = (
  market: Market,
  time: number,
  { token, amount, bought }: { token: ChainToken; amount: Money; bought: ChainToken },
) => {
  const [price, boughtPrice] = [priceMoney(market, token, time), priceMoney(market, bought, time)];
  // A received token whose price rounds to 0 would cause a division by zero.
  if (price === undefined || !boughtPrice)
    throw new RejectedRequestError(40010900, 'nobody trades this token');
  const dollars = multiply(price, amount);
  const impact = impactOf(
    market,
    // Swaps don't change the price of ETH.
    [token, bought].filter((candidate) => candidate !== eth),
    moneyToNumber(dollars),
  );
  const withoutImpact = divide(dollars, boughtPrice);
  return {
    amount: wholeUnits(bought, multiply(withoutImpact, toMoney((1 - poolFee) * (1 - impact)))),
    impact,
  };
};

/** Amount received after taxes, which quotes don't contain. 0 for a token that can't be sold: the swap then fails. */
export const swappedAt = (market: Market, time: number, swap: Parameters<typeof quoteAt>[2]): Money => {
  if (swap.token.isHoneypot) return 0n;
  // In percent.
  const [saleTax, purchaseTax] = [swap.token.tax?.sell ?? 0, swap.bought.tax?.buy ?? 0];
  const { amount } = quoteAt(market, time, swap);
  return wholeUnits(swap.bought, multiply(amount, toMoney((1 - saleTax / 100) * (1 - purchaseTax / 100))));
};

/** Recommended slippage in percent. Covers price changes within some blocks, and the contract's tax. */
export const slippageFor = (market: Market, token: ChainToken, time: number): string => {
  if (priceOfToken(market, token, time) === undefined) return '1';
  const tax = Math.max(token.tax?.buy ?? 0, token.tax?.sell ?? 0);
  return String((liquidityOf(market, token) > 1e6 ? 0.5 : 1) + tax);
};
