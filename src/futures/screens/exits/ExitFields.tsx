import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { usePositionTPSLParams } from '../../exit/useTPSLParams';
import { ExitInput } from './ExitInput';

/** Returns on the margin at one tap, in percent. */
const picks = { tp: [10, 25, 50, 100, 150], sl: [5, 10, 20, 50, 75] };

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
      <View style={style.picks}>
        {picks[mode].map((pick) => {
          const isChosen = percent === String(pick);
          return (
            <TouchableOpacity
              key={pick}
              aria-pressed={isChosen}
              hitSlop={{ top: 8, bottom: 8 }}
              onPress={() => changePercent(String(pick))}
              style={[style.pick, isChosen && style.chosen]}
            >
              <Text maxFontSizeMultiplier={1.2} style={style.pickText}>
                {$num(pick / 100, { style: 'percent', precision: 0 })}
              </Text>
            </TouchableOpacity>
          );
        })}
      </View>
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
  picks: { flexDirection: 'row', gap: 4 },
  pick: {
    flex: 1,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 4,
    borderWidth: 1,
    borderColor: t.fill,
    backgroundColor: t.fill,
  },
  chosen: { borderColor: t.accent },
  pickText: { fontSize: 12, lineHeight: 16, color: t.secondary },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
  info: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  warning: { fontSize: 12, lineHeight: 16, color: t.colorWarning },
}));
