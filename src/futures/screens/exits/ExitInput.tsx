import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { usePositionTPSLParams } from '../../exit/useTPSLParams';

type Params = Pick<
  ReturnType<typeof usePositionTPSLParams>,
  'mode' | 'triggerPrice' | 'percent' | 'profit' | 'changePrice' | 'changePercent' | 'changeProfit'
>;

interface Props {
  params: Params;
  symbol: ExchangeSymbol;
  /** The coin of the margin, where prices are in another one. */
  coin?: string;
  label: string;
  isWrong: boolean;
}

/** A reckoned figure has more decimals than the field takes; what was typed never has. */
const cut = (text: string, decimals: number) =>
  (text.split('.')[1]?.length ?? 0) > decimals
    ? new SafeDecimal(text).toDecimalPlaces(decimals).toFixed()
    : text;

const lossOf = (profit: string) => (profit.startsWith('-') ? profit.slice(1) : '');

/** Where a position is closed: typed as a price, as a return on the margin, or as money won or lost. */
export const ExitInput = ({ params, symbol, coin = symbol.quote, label, isWrong }: Props) => {
  const st = useStr();
  const { mode, triggerPrice, percent, profit, changePrice, changePercent, changeProfit } = params;
  const name = mode === 'tp' ? 'tpInputMode' : 'slInputMode';
  const stored = useAppPreferences(name);
  const fields = {
    price: { value: triggerPrice, change: changePrice, decimals: symbol.precision },
    percent: { value: percent, change: changePercent, decimals: 2 },
    // A loss is typed without its sign.
    pnl: {
      value: mode === 'tp' ? profit : lossOf(profit),
      change: (text: string) => changeProfit(mode === 'tp' || text === '' ? text : `-${text}`),
      decimals: getFuturesCoinPrecision(coin),
    },
  };
  const way = !stored || stored === 'trailing' ? 'price' : stored;
  const { value, change, decimals } = fields[way];
  return (
    <TradeInputV2
      label={label}
      value={cut(value, decimals)}
      onTextChanged={change}
      precision={decimals}
      estimate={way === 'price' || triggerPrice === '' ? undefined : `${triggerPrice} ${symbol.quoteDisplay}`}
      isWrong={isWrong}
      suffix={
        <SimpleDropDownSelector
          label={st('exits_by')}
          value={way}
          options={[
            { value: 'price', label: st('exits_by_price') },
            { value: 'percent', label: st('exits_by_percent') },
            { value: 'pnl', label: st(mode === 'tp' ? 'exits_by_profit' : 'exits_by_loss') },
          ]}
          onSelect={(next) => SetAppPreferences(name, next)}
        />
      }
    />
  );
};
