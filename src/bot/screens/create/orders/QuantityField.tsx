import type { BotFormProps } from '@/bot/create/BotKind';
import { isPositive } from '@/bot/isPositive';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props extends Pick<BotFormProps, 'symbol' | 'funds'> {
  side: 'buy' | 'sell';
  /** Cost per coin, including fees; 0 while unknown. */
  cost: Numeric;
  label: string;
  value: string;
  onChange: (text: string) => void;
  min?: Numeric;
  problem?: string;
}

/** Number of coins to trade, also selectable as a share of the balance. */
export const QuantityField = ({ symbol, funds, side, cost, ...field }: Props) => {
  const unit = { coin: symbol.baseDisplay, precision: symbol.amount };
  if (side === 'sell') return <InvestField {...field} {...unit} available={funds?.base} />;
  const quoteBalance = funds?.quote;
  const affordable =
    isPositive(quoteBalance) && isPositive(cost) ? new SafeDecimal(quoteBalance).div(cost) : undefined;
  return (
    <InvestField
      {...field}
      {...unit}
      // The field displays the balance in the quote coin, although it calculates shares from the affordable number of coins.
      available={affordable}
      paidFrom={{ balance: quoteBalance, coin: symbol.quoteDisplay }}
    />
  );
};
