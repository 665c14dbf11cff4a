import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { EstimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { moneyDecimals } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  /** Nothing while no amount is typed, or its estimate is on its way. */
  split?: EstimatedSplit;
  symbol: ExchangeSymbol;
}

/** How much of the typed amount trades, and how much is kept as a reserve. */
export const EstimatedUse = ({ split, symbol }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const amount = (value?: Numeric) =>
    value === undefined ? '--' : num(value, { precision: moneyDecimals(symbol) });
  const traded = amount(split && new SafeDecimal(split.position).plus(split.orders));
  return (
    <Text style={style.text}>
      {`${st('grid_futures_real_invest_short')} (${traded}) + ${st('grid_futures_es_keep_invest')} (${amount(split?.margin)}) ${symbol.quoteDisplay}`}
    </Text>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
