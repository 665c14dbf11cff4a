import { useEffect } from 'react';
import { type OrderPage, queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders, botQuestions, useBotOrder } from '@/bot/live/botOrders';
import { minute } from '@/network/clock/spans';
import { usePages } from '@/network/query/useQuery';

/**
 * The bot that money lies in: balances tell only of which kind it is. One that no list has brought yet is looked for page
 * by page, together with the others in sight.
 */
export const useHeldBot = (id: string, isBot: boolean) => {
  const bot = useBotOrder(id);
  const isWanted = isBot && !bot;
  const { hasNextPage, isFetching, isError, fetchNextPage } = usePages<OrderPage, string | undefined>({
    key: [...botQuestions, 'held'],
    ask: (pageToken) =>
      botOrders.ask(queryAllBotOrdersV5({ status: 'running', pageToken, include_dual_auto: true })),
    firstMark: undefined,
    nextMark: ({ nextPageToken }) => nextPageToken,
    enabled: isWanted,
    // What a bot is called is told with its changes.
    freshFor: 10 * minute,
  });
  const isFurther = isWanted && hasNextPage && !isFetching && !isError;
  useEffect(() => {
    if (isFurther) void fetchNextPage({ cancelRefetch: false });
  }, [isFurther, fetchNextPage]);
  return isBot ? bot : undefined;
};
