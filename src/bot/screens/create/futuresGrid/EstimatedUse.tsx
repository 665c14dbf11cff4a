import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { EstimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { LoadingRing } from '@/component/loading/LoadingRing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  /** Nothing while no amount is typed. */
  split?: EstimatedSplit;
  /** The estimate for a typed amount is on its way. */
  isLoading: boolean;
  symbol: ExchangeSymbol;
}

/** How much of the typed amount trades, and how much is kept as a reserve. */
export const EstimatedUse = ({ split, isLoading, symbol }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [traded, kept] = [st('grid_futures_real_invest_short'), st('grid_futures_es_keep_invest')];
  if (isLoading) {
    const turning = <LoadingRing size={12} color={secondary} />;
    return (
      <View role="status" aria-label={st('common_loading')} style={style.waiting}>
        <Text style={style.text}>{traded}</Text>
        {turning}
        <Text style={style.text}>{`+ ${kept}`}</Text>
        {turning}
        <Text style={style.text}>{symbol.quoteDisplay}</Text>
      </View>
    );
  }
  const amount = (value?: Numeric) =>
    value === undefined ? '--' : num(value, { precision: moneyDecimals(symbol) });
  const tradedAmount = amount(split && new SafeDecimal(split.position).plus(split.orders));
  return (
    <Text style={style.text}>
      {`${traded} (${tradedAmount}) + ${kept} (${amount(split?.margin)}) ${symbol.quoteDisplay}`}
    </Text>
  );
};

const styles = createStyles((t) => ({
  waiting: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4 },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
