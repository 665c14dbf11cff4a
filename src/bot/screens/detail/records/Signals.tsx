import { useNum } from '@/base/texts/numbers';
import { priceText } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type Signal, useSignals } from '@/bot/detail/records/signals';
import { signalText } from '@/bot/orders/signalText';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import { RecordList, type RecordProps, recordRow } from './RecordList';

const SignalRow = recordRow(({ bot, record }: RecordProps<Signal>) => {
  const num = useNum();
  const { base, price, time } = record;
  // `exchangeSCOrder` is the record of a bot that copies signals. On the spot market, these read as purchases and sales, otherwise
  // as long and short positions.
  const isSpot = !isFuturesCopy(bot.exchangeSCOrder);
  return (
    <RecordCard
      title={signalText(record, isSpot)}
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

/** Signals that a bot has received to open or close a position in a coin. `base` filters them by coin. */
export const Signals = ({ bot, isVisible, base }: TabProps & { base?: string }) => (
  <RecordList bot={bot} pages={useSignals(bot, isVisible, base)} Row={SignalRow} />
);
