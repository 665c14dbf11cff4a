import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isClosingOnly, type OrderFigures } from '@/futures/open/manual/orderFigures';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { priceFormat } from '@/market/pair/priceFormat';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';

/** Formats an order's figures in the same way below its form and on its confirm sheet. */
export const useFigureTexts = (symbol: ExchangeSymbol) => {
  const st = useStr();
  const num = useNum();
  const inQuote = (value?: Numeric, rounding: Rounding = SafeDecimal.ROUND_DOWN) => {
    const amount = new SafeDecimal(orNaN(value));
    if (amount.isNaN()) return `-- ${symbol.quoteDisplay}`;
    const rounded = amount.toDecimalPlaces(getFuturesCoinPrecision(symbol.quote), rounding);
    return num(rounded, { coin: symbol.quoteDisplay });
  };
  return {
    inQuote,
    balanceOf: (available?: Numeric) =>
      available === undefined
        ? inQuote()
        : num(available, { ...balanceFormat(available, symbol.quote), coin: symbol.quoteDisplay }),
    costOf: (figures?: OrderFigures) => inQuote(figures?.margin, SafeDecimal.ROUND_UP),
    liquidationOf: (side: CustomOrderSide, figures?: OrderFigures) => {
      const price = figures?.liquidationPrice;
      if (!price || price.isNaN()) return '--';
      // Buying leads to a long position. But if the order only closes, what is left is a part of a short one.
      const isLong = isClosingOnly(figures) ? side === 'SELL' : side === 'BUY';
      // Rounded towards the market price, so that it never looks safer than it is.
      const rounding = isLong ? 'up' : 'down';
      // 0: the position can't be liquidated.
      return price.greaterThan(0) ? num(price, { ...priceFormat(symbol), rounding }) : st('gf_safe_label');
    },
  };
};
