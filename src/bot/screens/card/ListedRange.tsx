import { memo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import type { DrawnRange } from '@/bot/screens/components/rangeScale';
import { useIsRowSeen } from '@/component/list/seenRows';
import { rangeOf } from './rangeOf';

/** Range for list items: only running bots have one. */
export const listedRangeOf = (bot: ExchangeOrder): DrawnRange | undefined =>
  bot.isRunning ? rangeOf(bot) : undefined;

/** The same period for all bots, so that bots of a pair share the price history. */
const listedDays = 7;

/** Range chart of a bot in a list. Reads the bot without live prices, so that it doesn't render with the card. */
export const ListedRange = memo(({ id, isSmall }: { id: string; isSmall?: boolean }) => {
  useLocale();
  const isActive = usePageActive();
  const isVisible = useIsRowSeen(id) && isActive;
  const bot = useBotOrder(id);
  const range = bot && listedRangeOf(bot);
  return (
    range && (
      <RangeChart
        range={range}
        days={listedDays}
        height={isSmall ? 32 : 96}
        isSet
        isSmall={isSmall}
        isVisible={isVisible}
      />
    )
  );
});
