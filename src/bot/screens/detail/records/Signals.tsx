import { useTranslators } from '@/base/texts/numbers';
import type { PlainMessageId } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type Signal, useSignals } from '@/bot/detail/records/signals';
import { RecordCard } from '@/component/list/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { StrategySignalType } from '@/trade_api/botTerms';
import { RecordList, type RecordProps, recordRow } from './RecordList';

/** What a signal says of positions, which have two sides. Coins are only bought and sold. */
const ofPositions: Partial<Record<string, PlainMessageId>> = {
  [StrategySignalType.long]: 'copy_trade_strategy_signal_long',
  [StrategySignalType.short]: 'copy_trade_strategy_signal_short',
  [StrategySignalType.stop_long]: 'copy_trade_strategy_signal_stop_long',
  [StrategySignalType.stop_short]: 'copy_trade_strategy_signal_stop_short',
};

const SignalRow = recordRow(({ bot, record }: RecordProps<Signal>) => {
  const { $st, $num } = useTranslators();
  const { base, kind, isBuy, price, time } = record;
  const told = bot.exchangeSCOrder?.trade_type === 'futures' ? ofPositions[kind] : undefined;
  const precision = SymbolDataProvider.getSymbol(base, bot.quote)?.precision ?? 8;
  return (
    <RecordCard
      title={
        told
          ? `${coinName(base)} · ${$st(told)}`
          : $st(isBuy ? 'grid_transaction_buy' : 'grid_transaction_sell', { base: coinName(base) })
      }
      time={time}
      value={<CurrencyText text={price ? $num(price, { precision }) : '--'} currency={coinName(bot.quote)} />}
    />
  );
});

/** What the signal has said that a bot follows; `base` picks one of its coins. */
export const Signals = ({ bot, isVisible, base }: TabProps & { base?: string }) => (
  <RecordList bot={bot} pages={useSignals(bot, isVisible, base)} Row={SignalRow} />
);
