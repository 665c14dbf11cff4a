import { useNum } from '@/base/texts/numbers';
import { priceText } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type Signal, useSignals } from '@/bot/detail/records/signals';
import { signalText } from '@/bot/orders/signalText';
import { isFuturesCopy } from '@/bot/read/portfolioRecord';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import { RecordList, type RecordProps, recordRow } from './RecordList';

const SignalRow = recordRow(({ bot, record }: RecordProps<Signal>) => {
  const num = useNum();
  const { base, price, time } = record;
  // On the spot market, signals read as purchases and sales, otherwise as long and short positions.
  return (
    <RecordCard
      title={signalText(record, !isFuturesCopy(bot.exchangeSCOrder))}
      time={time}
      value={
        <CurrencyText
          text={priceText(price, { base, quote: bot.quote }, num)}
          currency={coinName(bot.quote)}
        />
      }
    />
  );
});

/** Signals that a bot has received. `base` filters them by coin. */
export const Signals = ({ bot, isVisible, base }: TabProps & { base?: string }) => (
  <RecordList bot={bot} pages={useSignals(bot, isVisible, base)} Row={SignalRow} />
);
