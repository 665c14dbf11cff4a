import { memo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import type { RangeChartData } from '@/bot/screens/components/rangeScale';
import { useIsRowVisible } from '@/component/list/rowVisibility';
import { rangeOf } from './rangeOf';

/** Range for list items: only running bots have one. */
export const listRangeOf = (bot: ExchangeOrder): RangeChartData | undefined =>
  bot.isRunning ? rangeOf(bot) : undefined;

/** The same period for all bots, so that bots of a pair share the price history. */
const historyDays = 7;

/** Range chart of a bot in a list. Reads the bot without live prices, so that it doesn't render with the card. */
export const ListRangeChart = memo(({ id, isSmall }: { id: string; isSmall?: boolean }) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const isActive = usePageActive();
  const isVisible = useIsRowVisible(id) && isActive;
  const bot = useBotOrder(id);
  const range = bot && listRangeOf(bot);
  return (
    range && (
      <RangeChart
        range={range}
        days={historyDays}
        height={isSmall ? 32 : 96}
        // The range isn't being edited: all of it is visible, with price labels.
        isReadOnly
        isSmall={isSmall}
        isVisible={isVisible}
      />
    )
  );
});
