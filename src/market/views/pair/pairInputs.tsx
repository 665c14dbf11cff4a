import { type ComponentProps, useId } from 'react';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { writtenDecimals } from '@/market/pair/writtenDecimals';
import { useOrderBookPriceOnClick } from '@/market/views/orderBook/useOrderBookPriceOnClick';
import { toPadded } from '@/network/number/formatNumber';

interface Props extends ComponentProps<typeof TradeInputV2> {
  symbol: ExchangeSymbol;
}

interface PriceProps extends Props {
  /** Stands beside an order book, whose prices can be tapped: the first one of a form takes them also while nobody types. */
  besideBook?: 'first' | 'other';
}

/** A price of a pair, with its decimals and in its quote coin. */
export const PriceInput = ({ symbol, besideBook, ...field }: PriceProps) => {
  const { onFocus, onBlur } = useOrderBookPriceOnClick({
    id: useId(),
    setPrice: (price) => field.onTextChanged(toPadded(price, field.precision ?? writtenDecimals(symbol))),
    isDefault: besideBook === 'first',
    enabled: besideBook !== undefined,
  });
  return (
    <TradeInputV2
      precision={symbol.precision}
      suffix={symbol.quoteDisplay}
      {...field}
      onFocus={onFocus}
      onBlur={onBlur}
    />
  );
};

/** So many coins of a pair. */
export const QuantityInput = ({ symbol, ...field }: Props) => (
  <TradeInputV2 precision={symbol.amount} suffix={symbol.baseDisplay} {...field} />
);
