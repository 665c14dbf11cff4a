import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { calculatedLaterFields, type Data, flag, id, numbersOrNaN } from '@/network/answer/fields';

// Shared fields in the records of bots that hold several coins.

/** 0 in the parsed record: `profit/portfolioProfit` calculates them from the current prices. */
export const profits = calculatedLaterFields(
  'totalProfit',
  'unRealizedProfit',
  'profitPercent',
  'unrealizedProfitPercent',
  'totalProfitPercent',
);

/** Quantities are in the coin. Closed bots have the final one in `closeBaseAmount`, martingales in `currentBaseAmount`. */
export const coinFields = {
  base: id(),
  isDeleted: flag(),
  ...numbersOrNaN('closePrice', 'closeBaseAmount', 'currentBaseAmount'),
};

/** Adds the coin's display name to its record. */
export const withNames =
  <Coin extends { base: string }>(convert: (data: Data) => Coin) =>
  (data: Data) => {
    const coin = convert(data);
    return { ...coin, baseDisplay: SymbolDataProvider.getCoinDisplay(coin.base) };
  };
