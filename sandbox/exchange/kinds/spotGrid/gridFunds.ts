// Simulates the funds of a spot grid at its start and end.

import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { divide, type Money, money, parseMoney } from '../../money';
import { affordableAmount } from '../../spot/trade';

const one = money(1);

/** Borrowed money of a grid. */
export interface Credit {
  /** Borrows the money when the grid opens. */
  take: () => void;
  /** Repays the loan from the grid's balances. */
  repay: (trade: TradingDesk['trade']) => void;
}

/** Whether investment and profit are counted in the base coin. Only older grid types support this. */
export const earnsBase = (type: string, { earn_coin }: JsonObject, { base }: Pair): boolean =>
  earn_coin === base && !['gridV4', 'grid_v5'].includes(type);

/** Investment in the base coin, at the opening price, or at `price` if the grid has not started. */
export const costInBase = (record: JsonObject, price: Money): Money =>
  (parseMoney(record.base_total_investment) ?? 0n) +
  divide(parseMoney(record.quote_total_investment) ?? 0n, parseMoney(record.open_price) || price);

/** The user's investment: base coin, quote coin or both. */
export const fundsOf = (
  { base_total_investment, quote_total_investment }: JsonObject,
  { base, quote }: Pair,
) => {
  const funds: [string, Money][] = [
    [base, parseMoney(base_total_investment) ?? 0n],
    [quote, parseMoney(quote_total_investment) ?? 0n],
  ];
  return funds.filter(([, amount]) => amount > 0n);
};

/**
 * Converts the coins of a closed grid, and returns what the app needs to value it. `model` is the grid's `close_sell_model`:
 *
 * - "TO_QUOTE": to the quote coin, or to the base coin if the grid earns that (`isInBase`).
 * - "TO_USDT": to USDT.
 * - "NOT_SELL": the coins stay as they are.
 */
export const convertAllCoins = (desk: TradingDesk, model: unknown, isInBase: boolean) => {
  const { pair, core } = desk;
  const dollarPair = pair.quote === 'USDT' ? undefined : core.market.find(`${pair.quote}/USDT`);
  /** Price of the quote coin in USDT. */
  const usdPerQuote = dollarPair ? core.priceOf(dollarPair) : one;
  /** Before the conversion, minus its fees. */
  const balances = {
    price: desk.price(),
    base: desk.botBalance(pair.base),
    quote: desk.botBalance(pair.quote),
  };
  const tag = 'close_position';
  /**
   * Deducts a fee in the quote coin. If possible, only `quote` is reduced, so that `base` remains the amount that was sold.
   * Otherwise, the value of the fee is deducted from `base`.
   */
  const deductFee = (fee: Money) => {
    if (balances.quote >= fee) balances.quote -= fee;
    else balances.base -= divide(fee, balances.price);
  };
  if (model === 'TO_QUOTE' && isInBase) {
    const amount = affordableAmount(pair, balances.quote, balances.price);
    if (!amount) return { ...balances, usdPerQuote };
    deductFee(desk.trade('buy', amount, balances.price, { tag }).fee);
  } else if (model !== 'NOT_SELL' && balances.base)
    deductFee(desk.trade('sell', balances.base, balances.price, { tag }).fee);
  if (model === 'TO_USDT' && dollarPair)
    deductFee(
      // The fee is in USDT, the balances aren't.
      divide(
        desk.trade('sell', desk.botBalance(pair.quote), usdPerQuote, { tag, pair: dollarPair }).fee,
        usdPerQuote,
      ),
    );
  return { ...balances, usdPerQuote };
};
