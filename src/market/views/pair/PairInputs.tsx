import type { ComponentProps } from 'react';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

interface Props extends ComponentProps<typeof TradeInputV2> {
  symbol: ExchangeSymbol;
}

/** A price of a pair, with its decimals and in its quote coin. */
export const PriceInput = ({ symbol, ...field }: Props) => (
  <TradeInputV2 precision={symbol.precision} suffix={symbol.quoteDisplay} {...field} />
);

/** So many coins of a pair. */
export const QuantityInput = ({ symbol, ...field }: Props) => (
  <TradeInputV2 precision={symbol.amount} suffix={symbol.baseDisplay} {...field} />
);
