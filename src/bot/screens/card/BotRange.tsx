import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { getContainerActiveChildren } from '@/bot/card/faces/containers';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import { drawnTrades } from '@/bot/detail/records/trades';
import { botQuestions, useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import type { DrawnRange } from '@/bot/screens/components/rangeScale';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { rangeOf } from './rangeOf';

interface Props {
  bot: ExchangeOrder;
  range: DrawnRange;
  isVisible: boolean;
}

/** The price since a grid began, its range, and its trades. */
export const BotRange = ({ bot, range, isVisible }: Props) => {
  const { id, orderType, timestamp, isRunning, closeTimestamp, isPublished } = bot;
  const until = isRunning ? undefined : closeTimestamp;
  const { data } = useQuery({
    key: [...recordsKeyOf(id), 'drawnTrades', orderType, isPublished],
    ask: () => drawnTrades(bot),
    enabled: isVisible,
    freshFor: minute,
  });
  // A coin-margined grid trades the pair the other way round: its sales are purchases to its user.
  const isInverted = range.mode === GridFuturesMode.coin_m;
  const trades = (data?.trades ?? []).map(({ time, price, isBuy }) => ({
    time,
    price: isInverted ? 1 / Number(price) : Number(price),
    isBuy: isBuy !== isInverted,
  }));
  // Where only the latest trades are known, the drawing begins with the first of them: before it, the bot would seem idle.
  const isWhole = data?.isWhole ?? true;
  const from = isWhole ? timestamp : Math.max(timestamp, Math.min(...trades.map(({ time }) => time)));
  return (
    <RangeChart
      range={range}
      days={Math.max(1, Math.ceil(((until ?? now()) - from) / day))}
      until={until}
      trades={trades}
      isSet
      isVisible={isVisible}
    />
  );
};

const RangeOfOne = ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>) => {
  useLocale();
  const isVisible = usePageActive();
  useQuery({
    key: [...botQuestions, 'one', orderType, id],
    ask: () => readBot({ id, orderType }),
    enabled: isVisible,
  });
  const bot = useBotOrder(id);
  const range = bot && rangeOf(bot);
  return range && <BotRange {...{ bot, range, isVisible }} />;
};

/** Where the grid trades that a copy runs; nothing where it runs several bots, or none with a range. */
const CopiedRange = ({ bot }: { bot: ExchangeOrder }) => {
  const [only, another] = bot.exchangeCopyBotOrder ? getContainerActiveChildren(bot) : [];
  return only && !another && <RangeOfOne id={only.hmOrderId} orderType={only.hmOrderType} />;
};

/** The picture on a bot's own page. */
export const OwnRange = ({ bot, range }: { bot: ExchangeOrder; range?: DrawnRange }) => {
  const isVisible = usePageActive();
  return (
    <>
      {range && <BotRange {...{ bot, range, isVisible }} />}
      <CopiedRange bot={bot} />
    </>
  );
};
