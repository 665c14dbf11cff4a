import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import type { PlainMessageId } from '@/base/texts/translate';
import { coinName, unknown } from '@/bot/card/figureTexts';
import { PagedRows } from '@/component/list/PagedRows';
import { RecordCard } from '@/component/list/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { StrategySignalType } from '@/trade_api/botTerms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  type Strategy,
  type StrategySignal,
  useCopyTradeStrategySignalList,
} from '../../strategies/strategy';
import { isRunning, useSubscription } from '../../strategies/subscription';

/** What a signal says of positions, which have two sides. Coins are only bought and sold. */
const ofPositions: Partial<Record<string, PlainMessageId>> = {
  [StrategySignalType.long]: 'copy_trade_strategy_signal_long',
  [StrategySignalType.short]: 'copy_trade_strategy_signal_short',
  [StrategySignalType.stop_long]: 'copy_trade_strategy_signal_stop_long',
  [StrategySignalType.stop_short]: 'copy_trade_strategy_signal_stop_short',
};

const StrategySignalRow = ({ signal, isSpot }: { signal: StrategySignal; isSpot: boolean }) => {
  const { $st, $num } = useTranslators();
  const { kind, base, quote, price, time } = signal;
  const coin = coinName(base);
  const told = isSpot ? undefined : ofPositions[kind];
  const precision = SymbolDataProvider.getSymbol(base, quote)?.precision ?? 8;
  const isBuy = kind === StrategySignalType.long;
  return (
    <RecordCard
      title={
        told
          ? `${coin} · ${$st(told)}`
          : $st(isBuy ? 'grid_transaction_buy' : 'grid_transaction_sell', { base: coin })
      }
      time={time}
      value={
        <CurrencyText
          text={price ? $num(price, { precision, pad: true }) : unknown}
          currency={coinName(quote)}
        />
      }
    />
  );
};

/** What a strategy has said. */
export const StrategySignals = ({ strategy }: { strategy: Strategy }) => {
  const { $st } = useTranslators();
  const { data } = useSubscription(strategy.id);
  const isSubscribed = isRunning(data);
  const pages = useCopyTradeStrategySignalList(strategy.id, isSubscribed);
  if (!isSubscribed)
    return (
      <EmptyComponent drawing="candles" text={$st('strategy_signals_closed')} style={{ paddingTop: 48 }} />
    );
  return (
    <PagedRows pages={pages} none={$st('strategy_signals_none')} drawing="candles">
      {(signal) => (
        // It has margins of its own.
        <View key={signal.id} style={{ marginHorizontal: -16 }}>
          <StrategySignalRow signal={signal} isSpot={strategy.isSpot} />
        </View>
      )}
    </PagedRows>
  );
};
