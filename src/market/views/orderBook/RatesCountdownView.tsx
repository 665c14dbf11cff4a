import { useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useInterval } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

const countdownText = (ms: number) => DateUtils.FormatSeconds(ms);

/** What the holders of a perpetual pay each other next, and when. */
export const RatesCountdownView = ({
  symbol,
}: {
  symbol: Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;
}) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const isActive = usePageActive();
  const index = useFuturesIndex({ base: symbol.base, quote: symbol.quote, isActive });
  const [time, setTime] = useState(now);
  useInterval(() => setTime(now()), isActive ? 1000 : undefined, { immediate: true });
  // A coin-margined pair is shown the other way round: who is long there is short to the exchange.
  const direction = symbol.options?.futuresMode === GridFuturesMode.coin_m ? -1 : 1;
  const left = index ? Math.max(0, index.next_funding_time - time) : 0;
  return (
    <View style={style.row}>
      <Text style={style.title}>{$st('order_book_funding')}</Text>
      <Text style={style.figure}>
        {index
          ? `${$num(direction * index.next_funding_rate, { style: 'percent', precision: 4, pad: true })} / ${countdownText(left)}`
          : '--'}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { height: 15, flexDirection: 'row', justifyContent: 'space-between', gap: 4 },
  title: { flexShrink: 1, fontSize: 11, lineHeight: 15, color: t.secondary },
  figure: { fontSize: 11, lineHeight: 15, fontVariant: ['tabular-nums'], color: t.accent },
}));
