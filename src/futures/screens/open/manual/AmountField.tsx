import { memo } from 'react';
import { type Translate, useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { InvestSymbolSide } from '@/order/terms';
import { type ChangeEntry, type OrderEntry, withoutAmount } from './orderEntry';

/** "quote" and "base" are units of the order's size, "cost" of its margin. */
const unitTexts = (
  { quoteDisplay, baseDisplay }: ExchangeSymbol,
  st: Translate,
): Record<InvestSymbolSide, string> => ({
  quote: quoteDisplay,
  base: baseDisplay,
  cost: `${st('futures_amount_cost')} (${quoteDisplay})`,
});

interface MenuProps {
  symbol: ExchangeSymbol;
  investSide: InvestSymbolSide;
  change: ChangeEntry;
}

/** Memoized: typing in the field beside it doesn't render it. */
const UnitMenu = memo(({ symbol, investSide, change }: MenuProps) => {
  const st = useStr();
  const texts = unitTexts(symbol, st);
  return (
    <SimpleDropDownSelector
      label={st('futures_amount_unit')}
      value={investSide}
      options={(['quote', 'base', 'cost'] as const).map((value) => ({ value, label: texts[value] }))}
      onSelect={(unit) => change({ investSide: unit, ...withoutAmount })}
    />
  );
});

interface Props extends MenuProps, Pick<OrderEntry, 'kind' | 'amount'> {
  /** Error message for the amount. `errorId` is the id of the text that shows it. */
  amountError: string | undefined;
  errorId: string;
}

/** The amount to trade. For a split order (`grid`), the amount of each part. */
export const AmountField = ({ kind, amount, amountError, errorId, ...menu }: Props) => {
  const { symbol, investSide, change } = menu;
  const st = useStr();
  return (
    <TradeInputV2
      label={st(kind === 'grid' ? 'futures_grid_each' : 'futures_amount')}
      value={amount}
      // `share` 0: the amount was typed, not selected as a share of the maximum.
      onTextChanged={(text) => change({ amount: text, share: 0 })}
      precision={investSide === 'base' ? symbol.amount : costDecimals(symbol)}
      // For screen readers. The menu beside the field shows the unit, too.
      unitName={unitTexts(symbol, st)[investSide]}
      isError={amountError !== undefined}
      {...describedByError(errorId, amountError)}
      suffix={<UnitMenu {...menu} />}
    />
  );
};
