import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { getContainerActiveChildren } from '@/bot/card/presentations/containers';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { tradesForChart } from '@/bot/detail/records/tradePairs';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ownBotQuery } from '@/bot/screens/components/ownBotQuery';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import type { RangeChartData } from '@/bot/screens/components/rangeScale';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { rangeOf } from './rangeOf';

interface Props {
  bot: ExchangeOrder;
  range: RangeChartData;
  isVisible: boolean;
}

/** Price history since a grid started, with its range and trades. */
export const BotRange = ({ bot, range, isVisible }: Props) => {
  const { id, orderType, timestamp, isRunning, closeTimestamp, isPublished } = bot;
  const until = isRunning ? undefined : closeTimestamp;
  const { data } = useQuery({
    key: [...recordsKeyOf(id), 'drawnTrades', orderType, isPublished],
    queryFn: () => tradesForChart(bot),
    enabled: isVisible,
    staleTime: minute,
  });
  // Coin-margined grids trade the inverted pair: their sales are purchases to the user.
  const isInverted = range.mode === GridFuturesMode.coin_m;
  const trades = (data?.trades ?? []).map(({ time, price, isBuy }) => ({
    time,
    price: isInverted ? 1 / Number(price) : Number(price),
    isBuy: isBuy !== isInverted,
  }));
  // If only the latest trades are available, the chart starts with them: otherwise the bot would seem inactive before.
  const isWhole = data?.isWhole ?? true;
  const from = isWhole ? timestamp : Math.max(timestamp, Math.min(...trades.map(({ time }) => time)));
  return (
    <RangeChart
      range={range}
      days={Math.max(1, Math.ceil(((until ?? now()) - from) / day))}
      until={until}
      trades={trades}
      // All of the range is visible, with price labels.
      isReadOnly
      isVisible={isVisible}
    />
  );
};

const CopiedGridRange = ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const isVisible = usePageActive();
  useQuery({ ...ownBotQuery({ id, orderType }), enabled: isVisible });
  const bot = useBotOrder(id);
  const range = bot && rangeOf(bot);
  return range && <BotRange {...{ bot, range, isVisible }} />;
};

/** Range of the grid that a copy bot runs. Renders nothing for other bots, and if the copy bot runs several. */
const CopiedRange = ({ bot }: { bot: ExchangeOrder }) => {
  const [copiedBot, secondBot] = bot.exchangeCopyBotOrder ? getContainerActiveChildren(bot) : [];
  return (
    copiedBot && !secondBot && <CopiedGridRange id={copiedBot.hmOrderId} orderType={copiedBot.hmOrderType} />
  );
};

/**
 * Range chart on a bot's detail page. Grids pass their `range`. A copy bot has none, as it runs other bots: if it runs a single
 * grid, the chart shows the range of that.
 */
export const DetailRange = ({ bot, range }: { bot: ExchangeOrder; range?: RangeChartData }) => {
  const isVisible = usePageActive();
  return (
    <>
      {range && <BotRange {...{ bot, range, isVisible }} />}
      <CopiedRange bot={bot} />
    </>
  );
};
