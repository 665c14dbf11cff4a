import { changeRoundSignal, isSameSignal, roundSignalOf } from '@/bot/change/adjust/roundSignal';
import { useMarketSignals } from '@/bot/martingale/useMarketSignals';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { SignalSheet } from '@/bot/screens/create/martingale/SignalRow';

/** Changes the signal that starts the next round of a martingale. */
const RoundSignal = ({ order, onDone }: BotFormProps) => {
  const currentSignal = roundSignalOf(order);
  const isFutures = order.exchangeMTGFuturesOrder !== undefined;
  // Market signals, which only spot martingales support.
  const { listed } = useMarketSignals(order, !isFutures);
  return (
    <SignalSheet
      value={currentSignal}
      listed={listed}
      canBeManual={isFutures}
      onDone={(signal) => {
        onDone();
        if (!isSameSignal(signal, currentSignal)) void changeRoundSignal(order, signal);
      }}
    />
  );
};
export default RoundSignal;
