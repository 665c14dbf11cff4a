import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useTicker } from '@/market/ticker/useTicker';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export interface PricedOrder {
  /** The traded pair. */
  pair: Pick<ExchangeSymbol, 'base' | 'quote'> & Partial<Pick<ExchangeSymbol, 'options'>>;
  /** The pair as displayed, if it differs: coin-margined pairs are inverted. `price` refers to it. */
  displayedPair?: ExchangeSymbol;
  side: 'BUY' | 'SELL';
  /** Limit price. */
  price?: string;
}

interface Props extends PricedOrder {
  title: string;
  /** Reason for asking: the order was delayed, or its price is far from the market price. */
  text: string;
  /** Formatted, with its coin. */
  amount?: string;
  confirmText: string;
  onCancel: () => void;
  onConfirm: () => void;
  children?: ReactNode;
}

/** Asks for confirmation of an order, and shows the current price. */
export const PriceSheet = ({
  pair,
  displayedPair,
  price,
  title,
  text,
  amount,
  confirmText,
  onCancel,
  onConfirm,
  children,
}: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  const tradedPrice = useTicker({ base: pair.base, quote: pair.quote, isActive: true })?.latest;
  const latest = parsePriceForMode(tradedPrice, displayedPair, pair.options?.futuresMode);
  const formatPrice = (value?: string | number) =>
    value === undefined ? '--' : localNumber(new SafeDecimal(value).toFixed(), locale);
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: confirmText, onPress: onConfirm },
      ]}
    >
      <Text style={style.text}>{text}</Text>
      <ParamsList
        omitEmpty
        data={[
          { title: st('orders_amount'), value: amount },
          { title: st('far_price_limit'), value: price && formatPrice(price) },
          { title: st('far_price_latest'), value: formatPrice(latest) },
        ]}
      />
      {children}
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  text: { marginBottom: 8, ...font.body, color: t.secondary },
}));
