import { map } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { coinName } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { RecordCard } from '@/component/list/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySignalHistory } from '@/trade_api/bots/botRecords';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { RecordList, type RecordProps, recordRow } from './RecordList';

const toSignal = (data: Data) => ({
  base: textOf(data.base) ?? '',
  isBuy: data.signal === 'long',
  price: textOf(data.price),
  time: numberOf(data.create_time),
});
type Signal = ReturnType<typeof toSignal>;
const idOfSignal = ({ base, time }: Signal) => `${base}/${time}`;

const SignalRow = recordRow(({ bot, record }: RecordProps<Signal>) => {
  const { $st, $num } = useTranslators();
  const { base, isBuy, price, time } = record;
  const precision = SymbolDataProvider.getSymbol(base, bot.quote)?.precision ?? 8;
  return (
    <RecordCard
      title={$st(isBuy ? 'grid_transaction_buy' : 'grid_transaction_sell', { base: coinName(base) })}
      time={time}
      value={<CurrencyText text={price ? $num(price, { precision }) : '--'} currency={coinName(bot.quote)} />}
    />
  );
});

/** What the signal has said that a bot follows, whether it could go along or not. */
export const Signals = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isPublished: bot.isPublished,
      isVisible,
      name: ['signals'],
      ask: (page_token) =>
        querySignalHistory({
          orderId: bot.id,
          orderType: bot.orderType,
          isPublished: bot.isPublished,
          ...given({ page_token }),
        }).pipe(map(toPage(toSignal, 'signals'))),
      idOf: idOfSignal,
    })}
    Row={SignalRow}
  />
);
