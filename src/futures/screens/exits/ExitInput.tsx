import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import { decimalsOf, type Exit, type Holding, priceOf, typedAs } from '../../exits/exit';

export interface ExitProps {
  exit: Exit;
  holding: Holding;
  onChange: (typed: Partial<Exit>) => void;
}

/** Where a position is closed: typed as a price, as a return on the margin, or as money won or lost. */
export const ExitInput = ({
  exit,
  holding,
  onChange,
  label,
  isWrong,
}: ExitProps & { label: string; isWrong: boolean }) => {
  const st = useStr();
  const name = exit.mode === 'tp' ? 'tpInputMode' : 'slInputMode';
  const stored = useAppPreferences(name);
  const by = stored === 'percent' ? 'percent' : stored === 'pnl' ? 'amount' : 'price';
  const price = priceOf(exit, holding);
  return (
    <TradeInputV2
      label={label}
      value={typedAs(exit, by, holding)}
      onTextChanged={(value) => onChange({ by, value })}
      precision={decimalsOf(holding)[by]}
      estimate={by === 'price' || price === '' ? undefined : `${price} ${holding.symbol.quoteDisplay}`}
      isWrong={isWrong}
      suffix={
        <SimpleDropDownSelector
          label={st('exits_by')}
          value={by}
          options={[
            { value: 'price', label: st('exits_by_price') },
            { value: 'percent', label: st('exits_by_percent') },
            { value: 'amount', label: st(exit.mode === 'tp' ? 'exits_by_profit' : 'exits_by_loss') },
          ]}
          onSelect={(next) => SetAppPreferences(name, next === 'amount' ? 'pnl' : next)}
        />
      }
    />
  );
};
