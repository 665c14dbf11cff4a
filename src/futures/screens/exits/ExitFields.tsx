import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SharePicker } from '@/component/choice/SharePicker';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { usePositionTPSLParams } from '../../exit/useTPSLParams';
import { ExitInput } from './ExitInput';

/** On the margin, at one tap. */
const returns = { tp: [0.1, 0.25, 0.5, 1, 1.5], sl: [0.05, 0.1, 0.2, 0.5, 0.75] };

interface Props {
  params: ReturnType<typeof usePositionTPSLParams>;
  symbol: ExchangeSymbol;
}

/** One side of the sheet: where to take the profit, or to stop the loss. */
export const ExitFields = ({ params, symbol }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { mode, percent, changePercent, closeToPriceWarning } = params;
  const { error, data } = params.profitInfo;
  return (
    <View style={style.block}>
      <Text style={style.title}>{$st(mode === 'tp' ? 'futures_take_profit' : 'futures_stop_loss')}</Text>
      <ExitInput params={params} symbol={symbol} label={$st('exits_trigger')} isWrong={error !== undefined} />
      <SharePicker
        label={$st('exits_by_percent')}
        kind="tradeButton"
        shares={returns[mode]}
        share={Number(percent) / 100}
        onChange={(part) => changePercent(String(Math.round(part * 100)))}
      />
      {error && <Text style={style.error}>{error.message}</Text>}
      {data && (
        <Text style={[style.info, data.increase ? style.rise : style.fall]}>
          {$st('exits_est_pnl', {
            amount: $num(data.profit, { sign: 'always' }),
            coin: symbol.quoteDisplay,
            percent: data.percent,
          })}
        </Text>
      )}
      {!error && closeToPriceWarning && <Text style={style.warning}>{$st('exits_close_to_price')}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  block: { gap: 8 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
  info: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  warning: { fontSize: 12, lineHeight: 16, color: t.colorWarning },
}));
