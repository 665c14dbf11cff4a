import { $st, type PlainMessageId } from '@/base/texts/translate';
import { StrategySignalType } from '@/bot/terms';
import { coinName } from '@/market/pair/coinName';

const { long, short, stop_long, stop_short } = StrategySignalType;

/** Texts for positions, which can be long or short. */
const positionTexts: Partial<Record<string, PlainMessageId>> = {
  [long]: 'copy_trade_strategy_signal_long',
  [short]: 'copy_trade_strategy_signal_short',
  [stop_long]: 'copy_trade_strategy_signal_stop_long',
  [stop_short]: 'copy_trade_strategy_signal_stop_short',
};

/** Text for a signal. On the spot market, it means buying or selling the coin. Unknown signals only show the coin. */
export const signalText = ({ kind, base }: { kind: string; base: string }, isSpot: boolean): string => {
  const coin = coinName(base);
  if (isSpot && kind === long) return $st('grid_transaction_buy', { base: coin });
  if (isSpot && kind === stop_long) return $st('grid_transaction_sell', { base: coin });
  const textId = positionTexts[kind];
  return textId ? `${coin} · ${$st(textId)}` : coin;
};
