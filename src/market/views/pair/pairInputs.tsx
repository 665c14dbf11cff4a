import { type ComponentProps, useId } from 'react';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { useOrderBookPriceOnClick } from '@/market/views/orderBook/useOrderBookPriceOnClick';
import { toPadded } from '@/network/number/formatNumber';

interface Props extends ComponentProps<typeof TradeInputV2> {
  symbol: ExchangeSymbol;
}

interface PriceProps extends Props {
  /**
   * When a price that the user taps in the order book is entered here: while this field has the focus ("ifFocused"), or also while
   * no field has it ("unlessTyping"). Never by default.
   */
  takesTappedPrices?: 'unlessTyping' | 'ifFocused';
}

/** Input for a price in the quote coin. Ignores `onFocus` and `onBlur` of the caller. */
export const PriceInput = ({ symbol, takesTappedPrices, ...field }: PriceProps) => {
  const { onFocus, onBlur } = useOrderBookPriceOnClick({
    id: useId(),
    // If the precision of the pair is unknown, a tapped price keeps all its decimals.
    setPrice: (price) => field.onTextChanged(toPadded(price, field.precision ?? displayedDecimals(symbol))),
    isDefault: takesTappedPrices === 'unlessTyping',
    enabled: takesTappedPrices !== undefined,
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

/** Input for a quantity in the base coin. */
export const QuantityInput = ({ symbol, ...field }: Props) => (
  <TradeInputV2 precision={symbol.amount} suffix={symbol.baseDisplay} {...field} />
);
